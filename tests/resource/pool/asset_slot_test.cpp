#include "resource/pool/asset_slot.h"

#include <map>
#include <memory>
#include <set>
#include <utility>

#include "platform/core/random.h"
#include "support/rounds.h"
#include "support/world_test.h"

namespace {
using namespace platform;
using Loads = AssetSlot::Loads;

// Answers when it is told to, or inside the call.
class Store final : public AssetSource {
 public:
  void GetObjects(const Paths& paths, const ObjectsAction& callback) override {
    for (const std::string& path : paths) ++references[path];
    loads.emplace_back(paths, callback);
    if (answersAtOnce) Answer(loads.size() - 1);
  }
  void Release(std::string_view path) override {
    const auto held = references.find(std::string(path));
    ASSERT_NE(held, references.end());
    if (--held->second == 0) references.erase(held);
  }

  void Answer(size_t place) {
    if (place >= loads.size()) return;
    const auto [paths, callback] = loads[place];
    loads.erase(loads.begin() + place);
    if (callback) return callback(std::vector<Ref<Object>>(paths.size()));
    for (const std::string& path : paths) Release(path);
  }

  std::map<std::string, int> references;
  std::vector<std::pair<Paths, ObjectsAction>> loads;
  bool answersAtOnce = false;
};

// Plays a slot by letters, and notes what comes of it.
class SlotPlay : public Object {
 public:
  explicit SlotPlay(Loads loads)
      : slot(std::make_unique<AssetSlot>(AssetSlot::Fit::Of<&SlotPlay::PutOn>(this), store, loads)) {}

  // "A" to "D" wish for a list of that name, "-" for none; "1" lets the oldest load arrive, and "2" the
  // second; "x" clears. The next fit clears after "#", wishes for "D" after "^", ends the slot after "%", and
  // refuses after "!"; the next callback wishes for "D" after "~".
  void Play(std::string_view steps) {
    for (const char step : steps) Do(step);
  }
  void Do(char step) {
    if (!slot) return store.Answer(0);
    switch (step) {
      case '-': return slot->Want({});
      case '1':
      case '2': return store.Answer(step - '1');
      case 'x': return slot->Clear();
      case '!':
      case '^':
      case '%':
      case '~':
      case '#': next.insert(step); return;
      default: return Want(step);
    }
  }

  std::string notes;  // "A" for a list that is put on, and "a" for the callback of its wish
  Store store;

  // What is held, but for what all lists share.
  std::string Held() const {
    std::string held;
    for (const auto& [path, count] : store.references) held += path == "shared" ? "" : path;
    return held;
  }

 private:
  void Want(char name) {
    const auto hear = [this, name] {
      notes += static_cast<char>(name - 'A' + 'a');
      if (Happens('~')) Want('D');
    };
    slot->Want({std::string(1, name), "shared"}, Action<>::Of(Ref<const Object>(*this), hear));
  }
  bool PutOn(const AssetSlot::Paths& paths, const AssetSlot::Objects& assets) {
    EXPECT_EQ(assets.size(), 2u);
    notes += paths[0];
    if (Happens('#')) slot->Clear();
    if (Happens('^')) Want('D');
    if (Happens('%')) slot.reset();
    return !Happens('!');
  }
  bool Happens(char what) { return next.erase(what) > 0; }

  std::unique_ptr<AssetSlot> slot;
  std::set<char> next;
};

using AssetSlotTest = test::WorldTest;

TEST_F(AssetSlotTest, TheNewestWishWins) {
  const struct {
    std::string_view steps;
    std::string_view notes;
    std::string_view held;
    const char* what;
  } cases[] = {
      {"A1", "Aa", "A", "a wish is put on"},
      {"A1A", "Aaa", "A", "it is in place already"},
      {"A1B", "Aa", "AB", "what is there stays until the next one has arrived"},
      {"A1B1", "AaBb", "B", "and is then given back"},
      {"AB11", "Bab", "B", "overtaken on its way"},
      {"ABA111", "Aaba", "A", "overtaken, and wished for again"},
      {"A1BA1", "Aaba", "A", "back to what is in place"},
      {"A1-", "Aa", "A", "no paths change nothing"},
      {"AB-11", "ab", "", "no paths overtake, too"},
      {"Ax1", "", "", "cleared on its way"},
      {"AxA11", "Aa", "A", "and wished for again"},
      {"A1x", "Aa", "", "cleared in place"},
      {"A1xA1", "AaAa", "A", "and put on again"},
      {"A1Bx1", "Aa", "", "cleared with another on its way"},
      {"!A1", "A", "", "refused"},
      {"!A1A1", "AAaa", "A", "refused, and tried again"},
      {"A1!B1", "AaB", "A", "refused, and what was there stays"},
      {"A1!B1A", "AaBba", "A", "refused, and back to what is in place"},
      {"A1!BC11", "AaC", "A", "refused after it has overtaken another"},
      {"^A1", "A", "AD", "a wish from inside the fit"},
      {"^A11", "ADad", "D", "which comes true"},
      {"A1^B11", "AaBDbd", "D", "and replaces what was put on"},
      {"~A11", "AaDd", "D", "a wish from inside a callback"},
      {"#A1", "A", "", "cleared from inside the fit"},
      {"A1#B1", "AaB", "", "and with something in place"},
      {"#^A11", "ADd", "D", "and another wish after that"},
      {"%A1", "A", "", "ended from inside the fit"},
      {"A1%B1", "AaB", "", "and with something in place"},
  };
  for (const Loads loads : {Loads::OneAtATime, Loads::SideBySide}) {
    for (const auto& [steps, notes, held, what] : cases) {
      SCOPED_TRACE(fmt::format("{}: {}, {}", steps, what, static_cast<int>(loads)));
      SlotPlay play(loads);
      play.Play(steps);
      EXPECT_EQ(play.notes, notes);
      EXPECT_EQ(play.Held(), held);
    }
  }
}

TEST_F(AssetSlotTest, AnswersMayComeInsideTheCall) {
  const struct {
    std::string_view steps;
    std::string_view notes;
    std::string_view held;
  } cases[] = {
      {"AB", "AaBb", "B"}, {"!AA", "AAaa", "A"}, {"^A", "ADad", "D"}, {"A^B", "AaBDbd", "D"},
      {"~A", "AaDd", "D"}, {"A%B", "AaB", ""},   {"#A", "A", ""},     {"#^A", "ADd", "D"},
  };
  for (const Loads loads : {Loads::OneAtATime, Loads::SideBySide}) {
    for (const auto& [steps, notes, held] : cases) {
      SCOPED_TRACE(steps);
      SlotPlay play(loads);
      play.store.answersAtOnce = true;
      play.Play(steps);
      EXPECT_EQ(play.notes, notes);
      EXPECT_EQ(play.Held(), held);
    }
  }
}

TEST_F(AssetSlotTest, OneLoadAtATimeOrSideBySide) {
  SlotPlay one(Loads::OneAtATime), several(Loads::SideBySide);
  for (SlotPlay* play : {&one, &several}) play->Play("ABC");
  EXPECT_EQ(one.store.loads.size(), 1u);
  EXPECT_EQ(several.store.loads.size(), 3u);
  several.Play("2");
  EXPECT_EQ(several.Held(), "AC");
  several.Play("2");
  EXPECT_EQ(several.notes, "Cabc");
  several.Play("1");
  EXPECT_EQ(several.Held(), "C");
}

TEST_F(AssetSlotTest, AfterAnyPlayTheLastWishIsAllThatIsHeld) {
  for (int round = 0; round < test::Rounds("SLOT_ROUNDS", 2000); ++round) {
    std::string steps;
    for (int i = 0; i < 12; ++i) steps += std::string_view("AABBCC1112-!^~x#")[Random::Engine().Int(0, 16)];
    SCOPED_TRACE(steps);
    SlotPlay play(round % 2 ? Loads::OneAtATime : Loads::SideBySide);
    play.store.answersAtOnce = round % 3 == 0;
    play.Play(steps);
    for (int i = 0; i < 2; ++i) play.Play("D111111111111");  // the first may be refused
    EXPECT_THAT(play.store.references,
                testing::ElementsAre(testing::Pair("D", 1), testing::Pair("shared", 1)));
    if (HasFailure()) break;
  }
}
}  // namespace
