/*
 * Tests the registry that describes C++ types by name, with their properties and methods. The
 * fixture registers a plain record and two components, one derived from the other. The tests then
 * read the descriptions back, turn records into values and again into records, use properties on
 * real objects, and make objects by name. Misuse must raise an error with known words.
 */
#include "platform/scene/scene_object.h"
#include "platform/script/binding.h"
#include "support/world_test.h"

namespace platform {
namespace {
using test::Raises, testing::ElementsAre;

struct Reward {
  uint8_t count = 1;
  OrderedMap<std::string, std::vector<int64_t>> items;
  std::vector<Reward> extras;
  std::optional<std::string> title;
};

struct Chest : Component {
  int gold = 0;
};
struct IronChest : Chest {
  bool locked = true;
};

struct Types : test::WorldTest {
  Types() {
    types.Add<Reward>("Reward")
        .Field("count", &Reward::count)
        .Field("items", &Reward::items)
        .Field("extras", &Reward::extras)
        .Field("title", &Reward::title);
    types.Add<Chest, Component>("Chest");
    types.Add<IronChest, Chest>("IronChest").Field("locked", &IronChest::locked);
    // The gold is added after IronChest was registered from Chest, so the derived type must look
    // up its inherited properties and not keep a copy from the time of its registration.
    types.Extend<Chest>().Field("gold", &Chest::gold);
  }

  std::vector<std::string> Members(std::string_view type) const {
    std::vector<std::string> members;
    for (const Property* property : types.Get(type).AllProperties()) {
      members.push_back(property->name + ": " + property->shape->Name());
    }
    return members;
  }

  TypeRegistry& types = TypeRegistry::Instance();
};

TEST_F(Types, MembersKeepTheirOrderAndTellTheirTypes) {
  EXPECT_THAT(Members("Reward"), ElementsAre("count: uint8", "items: map of text to list of int64",
                                             "extras: list of Reward", "title: text or nil"));
  // Inherited properties come first, from the base down to the type itself. The properties of the
  // type alone hold just its own, hence the 1 below.
  EXPECT_THAT(Members("IronChest"), ElementsAre("enabled: bool", "owner: SceneObject", "transform: Transform",
                                                "gold: int32", "locked: bool"));
  EXPECT_EQ(types.Get("IronChest").properties.size(), 1u);
}

TEST_F(Types, RecordsGoToValuesAndBack) {
  // The key "z" stands before "a" to show a map that is not sorted by key. An empty title becomes
  // nil, and the extra shows the same rules one level deeper.
  const Reward reward{2, {{"z", {1}}, {"a", {}}}, {Reward{3, {}, {}, "extra"}}, {}};
  const Value value = ToValue(reward);
  const Map extra = {{"count", uint8_t{3}}, {"items", Map()}, {"extras", List()}, {"title", "extra"}};
  EXPECT_EQ(value, Value(Map{{"count", uint8_t{2}},
                             {"items", Map{{"z", List{int64_t{1}}}, {"a", List()}}},
                             {"extras", List{extra}},
                             {"title", nullptr}}));
  // The way back is compared by its values, as Reward has no comparison of its own.
  EXPECT_EQ(ToValue(FromValue<Reward>(value).value()), value);
  // A count of 256 does not fit into a uint8, and a failure inside a nested record fails the whole
  // one.
  EXPECT_FALSE(FromValue<Reward>(Map{{"extras", List{Map{{"count", 256}}}}}));
}

TEST_F(Types, APropertyIsUsedOnlyAsItWasDeclared) {
  const Ref<SceneObject> object = SceneObject::Create("chest");
  Chest* chest = object->Add<Chest>().Get();
  const Type& iron = types.Get("IronChest");
  // The property is found through IronChest but was declared by Chest, so a plain Chest will do.
  // The int rounds 3.5 to 4 and does not cut it.
  iron.FindProperty("gold")->Set(chest, 3.5);
  EXPECT_EQ(iron.FindProperty("gold")->Get(chest), 4);
  EXPECT_THAT([&] { iron.FindProperty("gold")->Set(chest, "much"); }, Raises("gold expects int32, got text"));
  EXPECT_THAT([&] { iron.FindProperty("owner")->Set(chest, object); }, Raises("cannot be written"));
  // The locked field belongs to IronChest. On a plain Chest the access would reach beyond the
  // object, so it has to be refused even for reading.
  EXPECT_THAT([&] { iron.FindProperty("locked")->Get(chest); }, Raises("used on something else"));
  // The second type is what the caller requires, and the first must be it or derive from it. Here
  // the relation is the wrong way round.
  EXPECT_THAT([&] { object->Add(types.Get("Chest"), iron); }, Raises("Chest is no IronChest"));
}

TEST_F(Types, ANameIsTakenOnceUnlessATestReplacesIt) {
  struct Fake : Chest {};
  const auto add = [&] { types.Add<Fake, Chest>("Chest"); };
  EXPECT_THAT(add, Raises("registered twice"));
  // Replace puts another class behind a name already taken, so what is then made as "Chest" is a
  // Fake.
  types.Replace<Fake, Chest>("Chest");
  EXPECT_TRUE(SceneObject::Create("chest")->Add("Chest").As<Fake>());
}

TEST_F(Types, AnObjectIsMadeByNameAndAMethodTellsItsTypes) {
  struct Shop : Object {
    std::vector<Reward> Buy(std::string_view, std::optional<long long>) const noexcept { return {}; }
  };
  types.Add<Shop, Object>("Shop").Method("Buy", &Shop::Buy);
  EXPECT_EQ(types.Of(*types.Get("Shop").make()).name, "Shop");
  const Overload& buy = *types.Get("Shop").methods.at(0);
  // The signature begins with the object the method is called on, and brackets mark an argument
  // that may be left out. Both const and noexcept are accepted and leave no trace in it.
  EXPECT_EQ(buy.result->Name() + " " + buy.Signature(), "list of Reward (Shop, text, [int64 or nil])");
}
}  // namespace
}  // namespace platform
