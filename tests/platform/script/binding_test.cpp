/*
 * Registers small C++ types with the type registry, binds them into a Lua state and checks what
 * scripts get from them: converted values, overloads, properties, error texts, object identity and
 * lifetime. The Bindings fixture fills the registry, binds it and then publishes one horse as a
 * global for the test's scripts. Expect runs each script and compares its results, or its error,
 * as a single text. The cases of one test share that horse and the Lua globals, so what an earlier
 * script leaves behind is visible to the later ones.
 */
#include "platform/script/binding.h"

#include "platform/core/singleton.h"
#include "platform/data/lua_table.h"
#include "platform/math/color.h"
#include "platform/scene/scene.h"
#include "platform/script/lua_test.h"
#include "support/allocations.h"

namespace platform {
namespace {
using test::Lines;

enum class Mood : uint8_t { Calm = 1, Angry = 7 };

struct Node {
  // The default shows up in scripts: a table without a number still converts to a Node, which then
  // keeps 5.
  int number = 5;
  std::vector<Node> children;
  int Twice() const { return 2 * number; }
};

struct Cart : Object {
  explicit Cart(int load) : load(load) {}
  // Returns the new load, not the amount added: with a load of 4, Add(5, 2) stores and returns 14.
  int Add(int more, int times) { return load += more * times; }
  int load;
};

struct Herd {
  // Passed to the registry as the way to reach the object, so scripts can use the property on the
  // class itself without having a horse.
  static Herd& Instance() { return Singleton<Herd>(); }
  int size = 0;
};

struct Horse : Component {
  void Feed(int count, float weight) { fed += count * weight; }

  float fed = 0;
  // Being const is what makes the bound property read-only: a script that assigns it gets
  // "Horse.legs cannot be written".
  const int legs = 4;
  // Scripts assign a function here, or nil to clear it. Asking while it is empty gives 0 instead
  // of an error.
  Delegate<int(int)> answer;
  // Scripts don't see the event as a property; they subscribe through AddCalled and unsubscribe
  // through RemoveCalled.
  Event<int, std::string> called;
  LiveList<std::string> riders;
  std::shared_ptr<Cart> cart;
};
struct Pony : Horse {};
// Deliberately absent from the registry, so that a script has to see a Foal as its nearest
// registered base, Pony.
struct Foal : Pony {};

struct Echo {};
// Takes and returns by value, so one call from a script runs the conversion from Lua to T and the
// one back.
template <class T> T Same(T value) { return value; }

struct Bindings : test::LuaTest {
  Bindings() {
    TypeRegistry& types = TypeRegistry::Instance();
    types.AddEnum<Mood>("Mood", {{"Calm", Mood::Calm}, {"Angry", Mood::Angry}});
    types.Add<Node>("Node")
        .Field("number", &Node::number)
        .Field("children", &Node::children)
        .Method("Twice", &Node::Twice);
    // The constructor appears in scripts as Cart.New, with the load as its argument.
    types.Add<Cart, Object>("Cart").Constructor<int>().Field("load", &Cart::load);
    // Each Pick overload returns a text that names it, so a case can tell which one was chosen.
    // The weight of Feed may be left out and is then 0.5, and the second int64 overload can
    // likewise be called with one argument.
    types.Add<Horse, Component>("Horse")
        .Field("fed", &Horse::fed)
        .Field("legs", &Horse::legs)
        .Field("answer", &Horse::answer)
        .Field("riders", &Horse::riders)
        .Field("cart", &Horse::cart)
        .Field("herd", &Herd::size, Herd::Instance)
        .Constant("MaxSpeed", 12)
        .EndFlag("isGone")
        .Event("Called", &Horse::called)
        .Method("Feed", &Horse::Feed, 0.5f)
        .Method("Ask", [](Horse& horse, int number) { return horse.answer(number); })
        .Method("Kick", [](Horse&) { throw Error("ouch"); })
        .Method("Pick", [](Horse&, int) { return "int"; })
        .Method(
            "Pick", [](Horse&, int64_t, int) { return "int64, default"; }, 0)

        .Method("Pick", [](Horse&, std::string_view) { return "text"; })
        .Method("Pick", [](Horse&, uint64_t) { return "uint64"; })
        .Method("Pick", [](Horse&, float) { return "float"; })
        .Method("Pick", [](Horse&, Color) { return "colour"; })
        .Method("Pick", [](Horse&, Vector3) { return "vector"; })
        .Method("Pick", [](Horse&, std::vector<int>) { return "list"; })
        .Handler("Read", [](Horse& horse, const LuaTable& table) { horse.fed = table["hp"].As<float>(); })
        .Method("Pick", [](Horse&, Transform&) { return "transform"; })
        .Method("Pick", [](Horse&, Component*) { return "component"; });
    // Load is called on a horse but runs Cart::Add on the cart that the lambda finds. If the horse
    // has no cart the lambda gives null, and the script receives 0. The trailing 2 is the default
    // for times.
    types.Extend<Horse>().Part([](Horse& horse) { return horse.cart.get(); }).Method("Load", &Cart::Add, 2);
    // This adds to the overloads inherited from Horse and does not hide them: a pony picks its own
    // int version for 1, and still reaches the float version of Horse for 1.5.
    types.Add<Pony, Horse>("Pony").Method("Pick", [](Pony&, int) { return "pony's int"; });
    // ScriptName decides what scripts and error texts call the class, here Echo. Rest takes one
    // int for itself and returns whatever follows it.
    types.Add<Echo>("EchoFacade")
        .ScriptName("Echo")
        .Method("Int8", Same<int8_t>)
        .Method("Int32", Same<int32_t>)
        .Method("UInt32", Same<uint32_t>)
        .Method("Int64", Same<int64_t>)
        .Method("UInt64", Same<uint64_t>)
        .Method("Float", Same<float>)
        .Method("Bool", Same<bool>)
        .Method("Text", Same<std::string>)
        .Method("Bytes", Same<Bytes>)
        .Method("Maybe", Same<std::optional<int>>)
        .Method("Mood", Same<Mood>)
        .Method("Vector", Same<Vector3>)
        .Method("Color", Same<Color>)
        .Method("Node", Same<Node>)
        .Method("List", Same<std::vector<int>>)
        .Method("Map", Same<std::map<int64_t, std::string>>)
        .Method("Horse", Same<Ref<Horse>>)
        .Method("Any", Same<Value>)
        .Method("Rest", [](int, Tail rest) { return rest; });
    // Binding has to come before the horse is set, because a state refuses an object if neither
    // its class nor a base of it is bound.
    lua->BindAll();
    lua->Globals().Set("horse", horse);
  }

  // Created by the member initializer, which runs before the constructor body, so the horse exists
  // by the time it is published to the scripts.
  Ref<Horse> horse = SceneObject::Create("horse")->Add<Horse>();
};

// The fraction is dropped first, then the low bits are kept: 200 as int8 is 200 - 256 = -56, and
// 2^32 + 5 as uint32 is 5. 1e300 is a multiple of 2^64, so its low bits are 0. NaN and the
// infinities become 0 as integers, while a float lets 1e300 turn into infinity. An integer beyond
// 2^53 can't be trusted to a Lua number, so it is given as text or as an int64 value.
TEST_F(Bindings, NumbersAreCutTowardZeroAndWrap) {
  Expect({
      {"return Echo.Int32(2.9), Echo.Int32(-2.9), Echo.Int32(2^31), Echo.Int8(200)", "2 -2 -2147483648 -56"},
      {"return Echo.UInt32(-1), Echo.UInt32(2^32 + 5), Echo.UInt32(1e300)", "4294967295 5 0"},
      {"return Echo.Int32(0/0), Echo.Int32(1/0), Echo.Int64(-1/0), Echo.Float(1e300)", "0 0 0 inf"},
      {"return Echo.Float(0.1) == 0.1, Echo.Float(int64.new(3)), Echo.Int8(int64.new(257))", "false 3 1"},
      {"return type(Echo.Int64(2^53)), Echo.Int64('9007199254740993')", "number 9007199254740993"},
      {"return Echo.UInt64(-1), Echo.Int64(int64.new('18446744073709551615'))", "18446744073709551615 -1"},
  });
}

// A Vector3 comes back as a new table, hence unequal to the one passed in, whereas Any returns the
// very same table, function or object. Fields missing from a table keep their defaults, such as 1
// for the alpha of a colour. Rest cuts only its own first argument: 2.5 in the tail stays 2.5, and
// the nil in the middle keeps its place.
TEST_F(Bindings, ValuesGoThereAndBack) {
  Expect({
      {"return Echo.Text('a\\0b') == 'a\\0b', Echo.Bytes('\\255\\0') == '\\255\\0', Echo.Bool(false)",
       "true true false"},
      {"return Echo.Maybe(), Echo.Maybe(3), Echo.Mood(Mood.Angry), Echo.Horse(nil)", "nil 3 7 nil"},
      {"local v = {x = 1, y = 2, z = 3} return Echo.Vector(v).z, Echo.Vector(v) == v", "3 false"},
      {"local color = Echo.Color{g = 0.5} return color.g, color.a", "0.5 1"},
      {"return Echo.Node{children = {{}, {number = 2}}}.children[2]:Twice()", "4"},
      {"return unpack(Echo.List{3, 2.5, 1})", "3 2 1"},
      {"local map = Echo.Map{['9007199254740993'] = 'a', [-1] = 'b'} return map['9007199254740993'], map[-1]",
       "a b"},
      {"local t = {} return Echo.Any(t) == t, Echo.Any(print) == print, Echo.Any(horse) == horse",
       "true true true"},
      {"return Echo.Rest(1.5, 2.5, nil, 'x', int64.new('-9007199254740993'))", "2.5 nil x -9007199254740993"},
      {"return Echo.Rest(1)", ""},
  });
}

// The number of arguments narrows the choice before their types do, so '1' alone is text but '1'
// with a 2 goes to the int64 version. Nil suits the pointer overload, since a reference can't be
// null. In the last case a nil weight counts as left out: 2 * 0.5 + 2 * 0.5 + 2 * 10 = 22.
TEST_F(Bindings, OverloadsAreChosenByCountThenByType) {
  Expect({
      {"return horse:Pick(1), horse:Pick(1.5), horse:Pick('1'), horse:Pick('1', 2)",
       "int float text int64, default"},
      {"return horse:Pick(horse.transform), horse:Pick(horse), horse:Pick(nil)",
       "transform component component"},
      {"local pony = horse.owner:Add('Pony') return pony:Pick(1), pony:Pick(1.5)", "pony's int float"},
      {"return horse:Pick(2^40), horse:Pick(int64.new('9007199254740993'))", "uint64 uint64"},
      {"return horse:Pick{r = 1}, horse:Pick{x = 1, y = 2, z = 3}, horse:Pick{1, 2}", "colour vector list"},
      {"horse:Feed(2) horse:Feed(2, nil) horse:Feed(2, 10) return horse.fed", "22"},
  });
}

// A class-wide member can be read through the class, a derived class or an object. The riders are
// counted from 0, unlike a Lua table, so writing item 0 replaces Ann and item 1 is still Bo.
TEST_F(Bindings, PropertiesAndClassWideMembersWork) {
  Expect({
      {"horse.fed = 3 return horse.fed, horse.legs, horse.unknown, horse.enabled", "3 4 nil true"},
      {"Horse.herd = 9 return Horse.herd, Pony.herd, Pony.MaxSpeed, horse.MaxSpeed", "9 9 12 12"},
      {"horse.answer = function(n) return n + 1 end return horse:Ask(1)", "2"},
      {"horse.answer = nil return horse:Ask(1)", "0"},
      {"horse.riders:Add('Ann') horse.riders:Add('Bo') horse.riders[0] = 'Cy' return horse.riders.Count, "
       "horse.riders[1]",
       "2 Bo"},
  });
  // The script's assignments must have reached the C++ objects themselves, not copies held by Lua.
  EXPECT_EQ(Herd::Instance().size, 9);
  EXPECT_THAT(horse->riders.items, testing::ElementsAre("Cy", "Bo"));
}

// Without a cart the call gives 0. With a load of 4, Load(5) uses the default 2 and gives 4 + 5 *
// 2 = 14, then Load(1, 3) gives 14 + 1 * 3 = 17.
TEST_F(Bindings, AMethodMayBeThatOfAPart) {
  Expect({{"return horse:Load(5)", "0"},
          {"horse.cart = Cart.New(4) return horse:Load(5), horse:Load(1, 3), horse.cart.load", "14 17 17"}});
}

TEST_F(Bindings, AnErrorNamesScriptLineClassMemberAndWhatWasExpected) {
  Expect({
      {"\nhorse:Feed('two')", "case:2: Horse.Feed expects (Horse, int32, [float]), got (Horse, string)"},
      {"horse.Feed(1)", "case:1: Horse.Feed expects (Horse, int32, [float]), got (number)"},
      {"horse:Feed(1, 2, 3)",
       "case:1: Horse.Feed expects (Horse, int32, [float]), got (Horse, number, number, number)"},
      {"Echo.Text(1)", "case:1: Echo.Text expects (text), got (number)"},
      {"Echo.Bool(nil)", "case:1: Echo.Bool expects (bool), got (nil)"},
      {"Echo.Int64('1.5')", "case:1: Echo.Int64 expects (int64), got (string)"},
      {"Echo.Vector{x = 1, y = 2}", "case:1: Echo.Vector expects (Vector3), got (table)"},
      {"Echo.List{1, 'x'}", "case:1: Echo.List expects (list of int32), got (table)"},
      {"Echo.List{1, nil, 3}", "case:1: Echo.List expects (list of int32), got (table)"},
      {"Echo.Color{red = 1}", "case:1: Echo.Color expects (Color), got (table)"},
      {"horse.transform.rotation = {x = 0, y = 90, z = 0}",
       "case:1: Transform.rotation expects Quaternion, got table"},
      {"Echo.Horse(horse.owner)", "case:1: Echo.Horse expects (Horse), got (SceneObject)"},
      {"Echo.Rest()", "case:1: Echo.Rest expects (int32, ...), got ()"},
      {"local node = {} node.children = {node} Echo.Node(node)", "case:1: a value is too large or too deep"},
      {"\nhorse.fed = {}", "case:2: Horse.fed expects float, got table"},
      {"horse.legs = 5", "case:1: Horse.legs cannot be written"},
      {"horse.wings = 2", "case:1: Horse.wings does not exist"},
      {"Clock.delta = 2", "case:1: Clock.delta cannot be written"},
      {"local rider = horse.riders[0]", "case:1: a list of 0 has no item 0"},
      {"horse:Kick()", "case:1: ouch"},
      {"horse.answer = tostring horse:Ask(1)", "case:1: the script gave string where int32 was expected"},
  });
}

TEST_F(Bindings, UserdataOfOtherLibrariesIsRefused) {
  lua->OpenModule("cjson");
  // A userdata of zero bytes: recognising it must not depend on reading its content, as there is
  // none.
  lua_newuserdata(lua->GetStack(), 0);
  lua_setglobal(lua->GetStack(), "empty");
  for (const char* foreign : {"empty", "int64.new(1)", "1LL"}) {
    // Only the start is compared, because the three values are described differently in the rest
    // of the message.
    EXPECT_THAT(Run(fmt::format("Horse.Feed({}, 1)", foreign)), testing::HasSubstr("Horse.Feed expects"));
  }
  // The null of cjson is refused as the object of a method, yet converts to an empty Ref, which
  // returns as nil. The metatable of a horse is hidden behind the class name, so scripts can't
  // alter it.
  Expect({{"Horse.Feed(require('cjson').null, 1)",
           "case:1: Horse.Feed expects (Horse, int32, [float]), got (userdata, number)"},
          {"return Echo.Horse(require('cjson').null), getmetatable(horse)", "nil Horse"}});
}

TEST_F(Bindings, TheSameObjectIsTheSameUserdataUntilAndAfterItsEnd) {
  // The table key keeps the userdata alive through the collection. Getting the horse again must
  // yield that same userdata, or the lookup by key would fail.
  Run("byHorse = {[horse] = 'found'} object = horse.owner horse = nil");
  lua->CollectGarbage();
  Expect({{"horse = object:Get('Horse') return byHorse[horse], horse:IsAlive(), horse.isGone",
           "found true false"}});

  // The script still holds the userdata of the destroyed horse. It stays usable as a table key and
  // answers IsAlive and isGone, but its other members raise, and a new Horse on the same object
  // gets a userdata of its own.
  Destroy(horse);
  Step();
  Expect({
      {"return object:Add('Horse') == horse, byHorse[horse], horse:IsAlive(), horse.isGone, horse",
       "false found false true destroyed Horse"},
      {"local fed = horse.fed", "case:1: Horse.fed was used on a destroyed Horse"},
      {"horse.fed = 1", "case:1: Horse.fed was used on a destroyed Horse"},
      {"Echo.Horse(horse)", "case:1: Echo.Horse expects (Horse), got (destroyed Horse)"},
      {"Echo.Any(horse)", "case:1: Echo.Any expects (any value), got (destroyed Horse)"},
  });
}

TEST_F(Bindings, AnObjectAppearsAsItsNearestBoundClass) {
  const Ref<Foal> foal = horse->GetOwner().Add<Foal>();
  lua->Globals().Set("foal", foal);
  EXPECT_EQ(Run("return foal"), "Pony");

  // A new state has nothing bound, although the registry still knows the classes. After Horse
  // alone is bound, the foal appears as a Horse, and Pony is nil.
  lua = std::make_unique<LuaState>();
  EXPECT_THAT([&] { lua->Globals().Set("foal", foal); }, test::Raises("scripts know neither"));
  lua->Bind(TypeRegistry::Instance().Get("Horse"));
  lua->Globals().Set("foal", foal);
  Expect({{"return foal, foal.enabled, Pony", "Horse true nil"}});
}

TEST_F(Bindings, ScriptsOwnWhatTheyMakeAndShareTables) {
  // The first cart is held by a Lua variable alone, the second by the shared pointer in the horse.
  Run("cart = Cart.New(3) horse.cart = Cart.New(4)");
  const auto owned = lua->Globals().Get<Ref<Cart>>("cart");
  auto table = std::make_shared<LuaTable>();
  lua->Globals().Set("shared", Value(table));
  // Added after the table was handed over, so the script finds hp only if both sides share one
  // table. Dropping the C++ pointer next leaves the script as its owner.
  table->Add("hp", 120);
  table.reset();
  lua->CollectGarbage();
  Step();
  Expect({{"return cart.load, horse.cart.load, shared:TryGetValue('hp')", "3 4 120"},
          {"horse.owner:Call('Read', shared) return horse.fed", "120"}});
  EXPECT_TRUE(lua->Globals().Get("shared").GetIf<std::shared_ptr<LuaTable>>());

  // Once the variable is cleared and the garbage collected, the first cart must be gone. The Ref
  // does not keep it alive, while the cart of the horse stays.
  Run("cart = nil");
  lua->CollectGarbage();
  Step();
  EXPECT_FALSE(owned);
  EXPECT_EQ(horse->cart->load, 4);
}

TEST_F(Bindings, TheSameFunctionUnregistersAndAFailingOneStopsNobody) {
  // Two adds and one removal leave a single registration of hear. The failing function comes
  // first, so hear runs only if the error is logged and the event goes on.
  Run("function hear(n, text) print(n, text) end "
      "horse:AddCalled(function() error('shy') end) horse:AddCalled(hear) horse:AddCalled(hear) "
      "horse:RemoveCalled(hear)");
  horse->called.Raise(1, "hey");
  EXPECT_THAT(TakeInfo(), testing::ElementsAre("1\they"));
  EXPECT_THAT(TakeLog(), Lines("script function: case:1: shy"));

  // The event outlives the Lua state; raising it afterwards must reach no script.
  lua.reset();
  horse->called.Raise(2, "gone");
  EXPECT_THAT(TakeInfo(), Lines());
}

TEST_F(Bindings, CallsWithNumbersAllocateNothingAfterWarmUp) {
  const auto feed = lua->RunChunk<LuaFunctionRef>("return function(n) horse:Feed(n, 1) return horse.fed end");
  const auto calls = [&] {
    for (int i = 0; i < 1000; ++i) {
      feed.Call<float>(1);
      lua->Call("tonumber", 1);
    }
  };
  // The first round may allocate, for instance while Lua compiles traces; the measured round may
  // not.
  calls();
  // With the collector running, a collection could lower the count and hide new garbage.
  lua_gc(lua->GetStack(), LUA_GCSTOP, 0);
  const int kilobytes = lua_gc(lua->GetStack(), LUA_GCCOUNT, 0);
  EXPECT_EQ(test::CountAllocations(calls), 0u);
  EXPECT_LE(lua_gc(lua->GetStack(), LUA_GCCOUNT, 0), kilobytes + 4) << "a new trace at most";
  // Both rounds feed 1000 times 1, the warm-up included.
  EXPECT_EQ(horse->fed, 2000);
}
}  // namespace
}  // namespace platform
