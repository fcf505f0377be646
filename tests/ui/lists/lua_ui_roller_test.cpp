/*
 * Moves items along a straight way over a strip and reads off where they are. AddMoving gives a
 * roller its item type, way and length and starts it. Look writes the items in use as text, and
 * its version with a count steps frame by frame, so that a whole course is compared at once.
 * Further tests disturb that course by stops, long frames, destroyed items and scripts.
 */
#include "ui/lists/lua_ui_roller.h"

#include "ui/lists/list_test.h"

namespace {
using namespace platform;
using test::Raises;
using testing::ElementsAre, testing::IsEmpty;

// Five places for items, whose tables are of the class "Row". Scripts know the roller as `list`.
struct LuaUIRollers : ui::ListTest {
  LuaUIRollers() : ListTest({"__refresh__"}) { AddPlaces(); }

  void AddPlaces() {
    // Add and Look work on `strip` and `items`, so both are replaced together.
    if (strip) DestroyNow(strip);
    strip = SceneObject::Create("strip", panel);
    items = SceneObject::Create("Container_Items", strip);
    for (int i = 0; i < 5; ++i) Cover("place", *items);
  }
  LuaUIRoller& Add() const {
    auto& roller = AddWidget<LuaUIRoller>(*strip, "LuaUIRoller", "Strip");
    LuaDriver::Instance()->CallFunction("SetList", roller);
    return roller;
  }
  // In frames of 0.1 s an item moves by 20 units, to the right or to the left.
  LuaUIRoller& AddMoving(float direction, int32_t length, int32_t startCount) const {
    LuaUIRoller& roller = Add();
    roller.SetItemType("Row", 0);
    // 300 units in 1.5 s are 200 per second, thus 20 in 0.1 s. Items keep 100 apart, and
    // startCount of them are under way from the beginning, at 100, 200 and so on.
    roller.SetFromToPos({0, 7, 0}, {direction * 300, 7, 0}, 1.5f, 100, startCount);
    roller.SetLength(length);
    roller.OnStart();
    return roller;
  }

  // The data of the items on their way, by place: "2@100 1@200".
  std::string Look() const {
    std::vector<std::pair<float, int32_t>> shown;
    for (const Ref<LuaUIRollerItem>& item : items->GetAllInChildren<LuaUIRollerItem>()) {
      const Vector3 place = item->GetTransform().GetLocalPosition();
      if (item->use) shown.emplace_back(std::round(place.x), item->Index);
    }
    std::ranges::sort(shown);
    std::string look;
    for (const auto& [place, index] : shown)
      look += fmt::format("{}{}@{}", look.empty() ? "" : " ", index, place);
    return look;
  }
  // Now and after each of so many frames.
  std::vector<std::string> Look(int frames) const {
    std::vector<std::string> looks{Look()};
    for (int i = 0; i < frames; ++i) {
      Step();
      looks.push_back(Look());
    }
    return looks;
  }

  Ref<SceneObject> strip, items;
};

TEST_F(LuaUIRollers, LetTheDataGlidePastAgainAndAgain) {
  // Item 1 begins at 100, so 3 sets off in the first frame. Later the gap is a frame longer: 3
  // reaches 100 in frame 5, and the next data are at 20 in frame 7, when 3 is at 140. After data 3
  // comes 1 again.
  AddMoving(1, 3, 2);
  EXPECT_THAT(TakeCalls(), ElementsAre("Row 1:__refresh__()", "Row 2:__refresh__()"));
  EXPECT_THAT(Look(12), ElementsAre("1@100 2@200", "3@20 1@120 2@220", "3@40 1@140 2@240", "3@60 1@160 2@260",
                                    "3@80 1@180 2@280", "3@100 1@200 2@300", "3@120 1@220",
                                    "1@20 3@140 1@240", "1@40 3@160 1@260", "1@60 3@180 1@280",
                                    "1@80 3@200 1@300", "1@100 3@220", "1@120 3@240"));
  EXPECT_THAT(TakeCalls(), ElementsAre("Row 3:__refresh__()", "Row 1:__refresh__()"));
}

TEST_F(LuaUIRollers, GoToTheLeftAsWell) {
  AddMoving(-1, 9, 2);
  EXPECT_THAT(Look(7), ElementsAre("2@-200 1@-100", "2@-220 1@-120 3@-20", "2@-240 1@-140 3@-40",
                                   "2@-260 1@-160 3@-60", "2@-280 1@-180 3@-80", "1@-200 3@-100",
                                   "1@-220 3@-120", "1@-240 3@-140 4@-20"));
}

TEST_F(LuaUIRollers, StopAndGoOn) {
  LuaUIRoller& roller = AddMoving(1, 9, 2);
  roller.OnStop();
  EXPECT_THAT(Look(1), ElementsAre("1@100 2@200", "1@100 2@200"));
  roller.OnContinue();
  // 3 is called up by hand at 0, and 4 follows from the roller itself in the next frame, so both
  // share the place 20.
  const Ref<LuaUIRollerItem> item = roller.GetItem();  // without room
  EXPECT_THAT(Look(1), ElementsAre("3@0 1@100 2@200", "3@20 4@20 1@120 2@220"));

  item->Stop();
  EXPECT_THAT(Look(1), ElementsAre("4@20 1@120 2@220", "4@40 1@140 2@240"));
  // Stop takes the item out of use but leaves it where it is. After the new length below it is at
  // HIDE_POSITION, and the data begin again with 1.
  EXPECT_EQ(item->GetTransform().GetLocalPosition().x, 20);

  roller.SetLength(2);
  EXPECT_THAT(Look(1), ElementsAre("", "1@20"));
  EXPECT_EQ(item->GetTransform().GetLocalPosition(), LuaUIRoller::HIDE_POSITION);

  roller.OnStart();
  EXPECT_EQ(Look(), "1@100 2@200");
}

TEST_F(LuaUIRollers, GoOnAfterALongFrame) {
  LuaUIRoller& roller = AddMoving(1, 9, 9);
  EXPECT_EQ(Look(), "1@100 2@200 3@300 4@400 5@500");  // there are only five places
  EXPECT_FALSE(roller.GetItem());
  // A frame of 60 s sweeps all items off the way. It costs no data beyond those shown: the next
  // frame goes on with 6.
  Step(60);
  EXPECT_THAT(Look(1), ElementsAre("", "6@20"));
  Step(60);
  EXPECT_THAT(Look(1), ElementsAre("", "7@20"));
}

// Such an item never makes room for another.
TEST_F(LuaUIRollers, ShowAnItemOnceThatIsLongerThanItsWay) {
  LuaUIRoller& roller = AddMoving(1, 9, 9);
  // At 200 units per second the item is at 20 after one frame and past the 30 after two, so the
  // spacing of 100 is not reached. Look prints x alone, hence the loose check for the ways along y
  // and z.
  for (const Vector3 way : {Vector3{30, 0, 0}, Vector3{0, -30, 0}, Vector3{0, 0, 30}}) {
    roller.SetFromToPos({}, way, 0.15f, 100, 0);
    roller.SetLength(9);
    EXPECT_THAT(Look(4), ElementsAre("", testing::Ne(""), "", "", ""));
  }
}

TEST_F(LuaUIRollers, MakeTheirItemsOverFramesAndStart) {
  LuaUIRoller& roller = Add();
  const auto countOverFrames = [this](int frames) {
    std::vector<size_t> counts;
    for (int i = 0; i < frames; ++i) {
      Step();
      counts.push_back(items->GetAllInChildren<LuaUIRollerItem>(true).size());
    }
    return counts;
  };
  roller.SetItemType("Row", 2);
  roller.SetFromToPos({}, {300, 0, 0}, 1.5f, 100, 1);
  roller.SetLength(9);
  roller.OnStart();  // comes too early, and later by itself
  EXPECT_EQ(Look(), "");
  strip->SetActive(false);
  // SetItemType has made two items at once. None are added while the strip is off; then come 2 + 2
  // = 4 and 5, and the early OnStart takes effect.
  EXPECT_THAT(countOverFrames(2), ElementsAre(2, 2));
  strip->SetActive(true);
  EXPECT_THAT(countOverFrames(2), ElementsAre(4, 5));
  EXPECT_EQ(Look(), "1@100");

  Destroy(items->GetChild(1)->Get<LuaUIRollerItem>());
  roller.SetItemType("Row", 0);
  EXPECT_THAT(countOverFrames(1), ElementsAre(5));
}

TEST_F(LuaUIRollers, ShowTheirDataAlsoOnACopy) {
  AddMoving(1, 9, 1);
  strip = SceneObject::Copy(*strip, panel);
  items = strip->FindChild("Container_Items");
  TakeCalls();
  AddMoving(1, 9, 2);
  EXPECT_THAT(TakeCalls(), ElementsAre("Row 1:__refresh__()", "Row 2:__refresh__()"));
}

TEST_F(LuaUIRollers, RefuseWhatMakesNoSense) {
  LuaUIRoller& roller = AddMoving(1, 0, 2);
  EXPECT_THAT(Look(1), ElementsAre("", ""));
  EXPECT_FALSE(roller.GetItem());
  EXPECT_THAT([&] { roller.SetLength(-1); }, Raises("\"strip\" cannot have -1 data"));
  // NaN fails every ordered comparison, so a plain test for zero or less would let it through.
  for (const float seconds : {0.0f, -1.0f, std::numeric_limits<float>::quiet_NaN()})
    EXPECT_THAT([&] { roller.SetFromToPos({}, {9, 0, 0}, seconds, 1, 1); }, Raises("for their way"));

  // An empty place gives SetItemType something to make. The unknown class is refused within the
  // call, also when items are to come over frames.
  DestroyNow(items->GetChild(0)->Get<LuaUIRollerItem>());
  for (const int32_t countPerFrame : {0, 1})
    EXPECT_THAT([&] { roller.SetItemType("Stranger", countPerFrame); }, Raises("there is no class Stranger"));
  Step(0.1, 3);
  EXPECT_THAT(TakeLog(), IsEmpty());  // it doesn't try again
  DestroyNow(items);
  DestroyNow(roller);
  EXPECT_THAT([&] { Add().SetItemType("Row", 0); }, Raises("\"strip\" has no places for items"));
}

TEST_F(LuaUIRollers, CanBeStartedAnewWhileTheyStart) {
  LuaUIRoller& roller = AddMoving(1, 9, 2);
  roller.SetLength(9);
  // The first refresh starts the roller again inside OnStart. Were the outer start to go on as
  // before, items would stand on the same places twice.
  Answer("__refresh__", "list:SetLength(8) list:OnStart()");
  roller.OnStart();
  EXPECT_EQ(Look(), "1@100 2@200");
}

// After each deed the roller can be started anew, with at most one item on each place.
TEST_F(LuaUIRollers, BearWhatAScriptDoes) {
  for (const char* moment : {"__init__", "Awake", "__belonglist__", "__refresh__"}) {
    for (const char* deed :
         {"error('no luck')", "object:DestroyNow() error('no luck')", "list:SetItemType('Row')",
          "list:SetItemType('Row', 1)", "list:SetLength(2) list:OnStart()",
          "list.owner.active = false list.owner.active = true", "object:Destroy()", "object:DestroyNow()",
          "self:DestroyNow()", "list:DestroyNow()", "list.owner:DestroyNow()"}) {
      for (const int32_t countPerFrame : {0, 2}) {
        SCOPED_TRACE(fmt::format("{}: {}, {} for each frame", moment, deed, countPerFrame));
        AddPlaces();
        const Ref<LuaUIRoller> roller = Add();
        roller->SetFromToPos({}, {300, 0, 0}, 1.5f, 100, 2);
        roller->SetLength(9);
        Answer(moment, deed);
        RunLogged("", [&] { roller->SetItemType("Row", countPerFrame); });
        if (roller) roller->OnStart();
        Step(0.1, 4);
        if (roller) {
          roller->SetItemType("Row", 0);
          roller->SetLength(9);
          roller->OnStart();
          EXPECT_THAT(Look(1), ElementsAre("1@100 2@200", "3@20 1@120 2@220"));
          // Some deeds destroy places, so the items are counted against the places that are left,
          // not against five.
          EXPECT_EQ(items->GetAllInChildren<LuaUIRollerItem>().size(), items->GetChildCount());
        }
        // An error of the script costs one line in the log, also if its object is gone by then.
        EXPECT_THAT(TakeLog(), testing::SizeIs(std::string_view(deed).ends_with("error('no luck')") ? 1 : 0));
        if (roller) DestroyNow(roller);
      }
    }
  }
}
}  // namespace
