#include <map>

#include "foundation/table_text/cs_lua_table_utils.h"
#include "foundation/table_text/table_codec.h"
#include "foundation/table_text/table_samples.h"
#include "foundation/table_text/typed_packing.h"
#include "foundation/table_text/typed_reading.h"
#include "platform/script/binding.h"
#include "platform/script/lua_state.h"
#include "support/game_test.h"
#include "support/mutator.h"

namespace test {
namespace {
using namespace CommonUtils;
using namespace platform;

enum class Grade : uint8_t { Plain, Rare };

struct Item {
  int64_t id = 0;
  std::string name;
  bool isBound = false;
  Grade grade = Grade::Plain;
  Vector3 place;
  std::map<int32_t, float> bonuses;
  std::vector<Item> parts;
  bool operator==(const Item&) const = default;
};
using Bag = std::map<int32_t, Item>;

struct Being : Object {
  int32_t age = 0;
};
struct Statue : Object {
  explicit Statue(int) {}
};
struct Hero : Being {
  int32_t level = 0;
  Ref<Hero> rival;
  Ref<Statue> statue;
};

class TypedTables : public GameTest {
 protected:
  TypedTables() {
    TypeRegistry& types = TypeRegistry::Instance();
    const std::map<int32_t, std::string> itemNames{{1, "id"},    {2, "name"},    {3, "isBound"}, {4, "grade"},
                                                   {5, "place"}, {6, "bonuses"}, {7, "parts"},   {8, "gone"}};
    types.Add<Item>("Item")
        .Field("id", &Item::id)
        .Field("name", &Item::name)
        .Field("isBound", &Item::isBound)
        .Field("grade", &Item::grade)
        .Field("place", &Item::place)
        .Field("bonuses", &Item::bonuses)
        .Field("parts", &Item::parts)
        .Constant("s_dicProp", itemNames);
    types.Extend<Vector3>().Constant("s_dicProp", Map{{"1", "x"}, {"2", "y"}, {"3", "z"}});
    types.Add<Being, Object>("Being").Field("age", &Being::age);
    types.Add<Statue, Object>("Statue");
    types.Add<Hero, Being>("Hero")
        .Property("s_dicProp",
                  [] {
                    return Map{{"9", "level"}};
                  })
        .Field("level", &Hero::level)
        .Field("rival", &Hero::rival)
        .Field("statue", &Hero::statue);
  }

  template <class T> static std::string TextOf(const T& target, bool isWhole = true) {
    std::shared_ptr<LuaTable> table;
    EXPECT_EQ(PackLuaTable(target, table), isWhole);
    return PackLuaTable(table);
  }
  template <class T>
  static std::optional<T> ByTable(std::string_view text, foundation::MadeObjects* made = nullptr) {
    return ParseLuaTable<T>(*ParseLuaTable(text), made);
  }

  const Bag bag{{-5,
                 {9007199254740993,
                  "Axe",
                  true,
                  Grade::Rare,
                  {1, 2.5f, 3},
                  {{7, 0.5f}},
                  {{2, "Gem", false, Grade::Plain, {}, {}, {}}}}}};
};

TEST_F(TypedTables, PacksListsAndMaps) {
  EXPECT_EQ(TextOf(std::map<int32_t, bool>{{5, true}, {6, false}}), "{5=1,6=0}");
  EXPECT_EQ(TextOf(std::map<uint32_t, std::vector<bool>>{{5, {true, false}}}), "{s0015={1=1,2=0}}");
  EXPECT_EQ(TextOf(Value(List{"a", true, Map{{"1", 2.5}}, ParseLuaTable("{9=9}")})),
            "{1=s001a,2=1,3={s0011=2.5},4={9=s0019}}");

  const auto table = ParseLuaTable("{1=2}");
  std::shared_ptr<LuaTable> result;
  EXPECT_TRUE(PackLuaTable(Value(table), result) && result == table);
  EXPECT_EQ(TextOf(*table), "{1=s0012}");
  EXPECT_THAT([&] { PackLuaTable(Value(), result); }, Raises("nothing cannot become a table"));
}

TEST_F(TypedTables, RecordsComeBackOnBothRoads) {
  const std::string text = TextOf(bag);
  EXPECT_EQ(text,
            "{-5={1=9007199254740993,2=s003Axe,3=True,4=1,5={1=1,2=2.5,3=3},6={7=0.5},"
            "7={1={1=2,2=s003Gem,3=False,4=0,5={1=0,2=0,3=0},6={},7={}}}}}");
  EXPECT_EQ(ParseLuaTable<Bag>(text), bag);
  EXPECT_EQ(ByTable<Bag>(text), bag);
}

TEST_F(TypedTables, AFailureEndsOnlyItsOwnTable) {
  Hero hero;
  hero.level = 7;
  EXPECT_EQ(TextOf(List{hero, 2, {}, 4}, false), "{1={1=7},2=2}");
  EXPECT_THAT(TakeLog(), Lines("PackLuaTable entity error: ", "PackLuaTable list error: "));
  EXPECT_EQ(TextOf(List{Map{{"a", {}}}, 2}, false), "{1={},2=2}");
  EXPECT_THAT(TakeLog(), Lines("PackLuaTable dictionary error: "));

  hero.rival = hero;
  EXPECT_THAT([&] { TextOf(hero); }, Raises("deeper than 100"));
}

TEST_F(TypedTables, MakesObjectsWithTheirInheritedMembers) {
  foundation::MadeObjects made;
  const auto heroes =
      ParseLuaTable<std::map<std::string, Ref<Hero>>>("{s003Ann={1=30,2=7,s005rival={2=8}}}", &made);
  const Hero& ann = *heroes.value().at("Ann");
  EXPECT_EQ(std::tuple(ann.age, ann.level, ann.rival->level), std::tuple(30, 7, 8));

  const Hero& bob = *ByTable<Ref<Hero>>("{9=5,s003age=40}", &made).value();
  EXPECT_EQ(std::tuple(bob.age, bob.level), std::tuple(40, 5));
  EXPECT_TRUE(ParseLuaTable<Ref<Hero>>(" {} ", &made).value());

  Value partial;
  EXPECT_FALSE(ParseLuaTable(*ParseLuaTable("{s006statue={},9=5}"), Conversion<Hero>::shape, partial, &made));
  EXPECT_EQ(partial.As<Ref<Hero>>()->level, 5);
  EXPECT_THAT(TakeLog(), Lines("type Statue can not create an entity. luatable: return {}"));
}

TEST_F(TypedTables, ATableSkipsUnknownEntriesAndRaisesForMisfits) {
  EXPECT_EQ(ByTable<Item>("{9=1,8=1,s001x=1,1=4}").value().id, 4);
  EXPECT_THAT(TakeLog(), Lines("error luaTable:return {}", "DecodeEntity Error! oldkey:9newkey:",
                               "type:Item valueType:gone 找不到!", "valueType:x"));
  EXPECT_EQ(ByTable<std::vector<int32_t>>("{5=1,s001a=2.5}"), (std::vector{1, 2}));

  using Numbers = std::map<int32_t, int32_t>;
  EXPECT_THAT([] { ByTable<Numbers>("{1=1,01=2}"); }, Raises("twice"));
  EXPECT_THAT([] { ByTable<Numbers>("{s0011=1}"); }, Raises("string key"));
  EXPECT_THAT([] { ByTable<Numbers>("{1=x}"); }, Raises("\"x\""));

  const auto loop = std::make_shared<LuaTable>();
  loop->Add(7, loop);
  EXPECT_FALSE(ParseLuaTable<Item>(*loop));
  EXPECT_THAT(TakeLog(), Lines("deeper than 100"));
  loop->Clear();
}

TEST_F(TypedTables, ATextLogsEveryFault) {
  const struct {
    std::string text;
    bool isRead;  // and then the id of item 1 is 4
    std::string line;
  } cases[] = {
      {" {1={s002id=4}} ", true, ""},
      {"{1={9={1=s002}},2={}},1=4}}", true, "type:Item valueType:9 找不到!"},
      {"{1={2=s000,1=4}}", true, "Decode Lua Table Value Error: 6 "},
      {"{1={1=4}", false, "cut off"},
      {"{1={1=s0014}}", false, "a text is no int64"},
      {"{1={1=four}}", false, "Parse LuaTable error: {1={1=four}}"},
      {"{1={1={}}}", false, "no int64 can be made"},
      {"{1={4=256}}", false, "makes no map of int32 to Item"},
      {"{1=4}", false, "a bare value is no Item"},
      {"{1={},1={}}", false, "twice"},
      {"{1={7=" + Nested(99, "7") + "}}", false, "deeper than 100"},
      {"1={}", false, ""},
  };
  for (const auto& [text, isRead, line] : cases) {
    SCOPED_TRACE(text);
    const std::optional<Bag> read = ParseLuaTable<Bag>(text);
    EXPECT_EQ(read && read->at(1).id == 4, isRead);
    EXPECT_EQ(read.has_value(), isRead);
    EXPECT_THAT(TakeLog(), LineOrNone(line));
  }
  EXPECT_FALSE(ParseLuaTable<Item>("{1=4}"));
  EXPECT_THAT(TakeLog(), Lines("Parse LuaTable error: type is not Dictionary: Item"));
}

TEST_F(TypedTables, MutatedTextsPassAllReadersAndGiveOnlyHarmlessChunks) {
  // Without globals any call or calculation on a name fails. Only a key that is nil may.
  LuaState lua;
  const auto run = lua.RunChunk<LuaFunctionRef>(R"(return function(chunk)
    local isRun, result = pcall(setfenv(assert(loadstring(chunk)), {int64 = int64}))
    return isRun and type(result) == 'table' or result:find('index is nil') ~= nil
  end)");
  const std::string samples[] = {TextOf(bag),
                                 "{L-15=L18446744073709551615,s001'={1=s003\\\n',2=-1.5E-05,3=True}}"};
  Mutator mutator(1);
  for (int round = 0; round < MutationRounds(); ++round) {
    const std::string text = mutator.Mutate(samples[round % 2]);
    ParseLuaTable(text);
    ParseLuaTable<Bag>(text);
    const auto table = CSLuaTableUtils::ParseLuaTable(text);
    ASSERT_TRUE(!table || run.Call<bool>(table->GetLuaString())) << text;
    TakeLog();
  }
}
}  // namespace
}  // namespace test
