/*
 * Tests a Lua state from the outside: how scripts are found and loaded, what they may reach, how
 * errors travel between Lua and C++, and how long references stay valid. The fixture replaces the
 * script loader with a map of texts and registers Client, whose Relay lets a script call back into
 * Lua through a C++ frame. Tests then run chunks or files and look at results, the log or the
 * exception. The last ones drive the frame loop and drop a reference on another thread.
 */
#include <thread>

#include "platform/core/clock.h"
#include "platform/scene/scene_object.h"
#include "platform/script/binding.h"
#include "platform/script/lua_test.h"
#include "platform/script/script_loop.h"

namespace platform {
namespace {
using test::Lines, test::Raises, testing::ElementsAre, testing::HasSubstr;

struct LuaStates : test::LuaTest {
  LuaStates() {
    ScriptLoader::Exists.Set(
        Delegate<bool(std::string_view)>::Unowned([this](auto path) { return files.contains(path); }));
    // Dereferences the entry without a check, so a path may be read only after Exists has
    // confirmed it.
    ScriptLoader::Read.Set(Delegate<std::string(std::string_view)>::Unowned(
        [this](auto path) { return files.find(path)->second; }));

    // Counts its destructions, which shows whether an error that crosses Relay really unwinds the
    // C++ frame.
    struct Local {
      ~Local() { ++unwound; }
    };
    // Relay makes the chain script, C++, script. Dispose closes the state while a script of that
    // state is still running.
    TypeRegistry::Instance()
        .Add<Local>("Client")
        .Method("Relay",
                [](const LuaFunctionRef& function) {
                  const Local local;
                  function.Call();
                })
        .Method("Dispose", [this] { lua->Dispose(); });
    lua->BindAll();
    // The counter is static and outlives the fixture, so each test has to start it again.
    unwound = 0;
  }

  // Static because the destructor of a local struct has no access to the fixture.
  static inline int unwound = 0;
  // The transparent comparison allows a lookup by string_view without building a string.
  std::map<std::string, std::string, std::less<>> files = {
      {"lib/maths.lua", "loads = (loads or 0) + 1 return {answer = 42}"},
      {"typo.lua", "local a = 1\nif a = 2 then end"},
      {"fails.lua", "local function inner()\n  error('broken')\nend\ninner()"},
  };
};

// The counter loads tells running from reusing: two requires run the file once, and dofile and
// loadfile run it again each time, which makes 3. Dots in a module name become slashes, and a
// missing .lua is added.
TEST_F(LuaStates, AllScriptsComeThroughTheLoader) {
  Expect({
      {"return require('lib.maths').answer, require('lib.maths').answer, loads", "42 42 1"},
      {"return dofile('lib/maths').answer, loadfile('lib/maths.lua')().answer, loads", "42 42 3"},
      {"require('typo')", "typo.lua:2: 'then' expected near '='"},
      {"dofile('missing')", "case:1: there is no script \"missing.lua\""},
      {"require('cjson')", "case:1: there is no script \"cjson.lua\""},
  });
  EXPECT_EQ(lua->RunFile<LuaTableRef>("lib/maths").Get<int>("answer"), 42);
  EXPECT_THAT([&] { lua->RunFile("typo"); }, Raises("typo.lua:2:"));
  EXPECT_THAT([&] { lua->RunFile("missing"); }, Raises("there is no script \"missing.lua\""));
}

TEST_F(LuaStates, ModulesAreFoundOnceTheyAreOpened) {
  // Opening only makes a module available to require; in the fixture's state, require('cjson')
  // looks for a script file and fails.
  for (const char* module : {"cjson", "cjson.safe", "struct", "pb"}) lua->OpenModule(module);
  // The size 6 is 2 bytes for h and 4 for I, without padding between them.
  Expect(
      {{"return require('cjson').decode('[1,2]')[2], require('cjson.safe').decode('[') == nil, "
        "require('struct').size('<hI'), #require('pb').read('\\8\\1')",
        "2 true 6 1"}});
  EXPECT_THROW(lua->OpenModule("socket"), Error);
}

// The extra parentheses cut each pcall down to its first result; otherwise the error text would
// follow the last one.
TEST_F(LuaStates, ScriptsReachNeitherFilesNorTheProcess) {
  Expect({{"return io, os.exit, os.execute, os.remove, package.loadlib, newproxy", "nil nil nil nil nil nil"},
          {"return (pcall(require, 'io')), (pcall(require, 'ffi')), os.time() > 0", "false false true"}});
}

// Compiled code is refused on each way in: chunk, file, require, loadstring and load, even when
// load asks for mode b. ran staying nil proves that the function was not executed, while source
// text still loads.
TEST_F(LuaStates, ByteCodeIsNeverLoaded) {
  const auto code = lua->RunChunk<std::string>("code = string.dump(function() ran = true end) return code");
  files["compiled.lua"] = code;
  EXPECT_THROW(lua->RunChunk(code), LuaError);
  EXPECT_THROW(lua->RunFile("compiled"), LuaError);
  Expect({{"return pcall(require, 'compiled'), loadstring(code), load(code, 'code', 'b'), ran",
           "false nil nil nil"},
          {"return loadstring('return 1')(), load('return x', 'chunk', 't', {x = 2})()", "1 2"}});
}

TEST_F(LuaStates, AnErrorIsOneLineAndItsStackHasTheScriptsCalls) {
  try {
    lua->RunChunk("Client.Relay(function() dofile('fails') end)");
    FAIL();
  } catch (const LuaError& error) {
    EXPECT_STREQ(error.what(), "fails.lua:2: broken");
    EXPECT_THAT(error.GetStack().Text(), testing::AllOf(testing::StartsWith("\t"), HasSubstr("fails.lua:4"),
                                                        HasSubstr("lua_state_test.cpp")));
  }
  // A table has no text of its own, so its type is reported unless __tostring provides one.
  Expect({{"error({})", "a script raised a table"},
          {"error(setmetatable({}, {__tostring = function() return 'mine' end}))", "mine"}});
}

TEST_F(LuaStates, AFailingTailCallStillNamesItsScript) {
  // Because of the tail call, Last's frame is already gone when Relay refuses its argument. The
  // script and line must be named all the same, whether C++ calls through a reference or by name.
  const auto held =
      lua->RunChunk<LuaFunctionRef>("\nfunction Last() return Client.Relay(1) end return Last", "tail");
  EXPECT_THAT([&] { held.Call(); }, Raises("tail:2: Client.Relay expects"));
  EXPECT_THAT([&] { lua->Call("Last"); }, Raises("tail:2: Client.Relay expects"));
}

TEST_F(LuaStates, AnErrorCrossesNestedFramesOfBothLanguages) {
  // The error starts in the third line of the script and passes two Relay frames on its way out.
  Expect({{"Client.Relay(function()\nClient.Relay(function()\nerror('deep') end) end)", "case:3: deep"}});
  // One for each Relay frame: both destructors ran.
  EXPECT_EQ(unwound, 2);
  // After a caught error the state must go on working, in a coroutine too. Yielding across the C++
  // frame of Relay can't work and must fail as an ordinary error.
  Expect({
      {"Client.Relay(function() caught = not pcall(Client.Relay, error) end) return caught", "true"},
      {"return coroutine.wrap(function() Client.Relay(function() x = 1 end) return pcall(Client.Relay, "
       "error), x end)()",
       "false 1"},
      {"return coroutine.wrap(function() return (pcall(Client.Relay, coroutine.yield)) end)()", "false"},
  });
}

// Plain recursion fills Lua's own stack, and the 1 + keeps it from being a tail call, which would
// never end. The other ways nest native calls: through Relay, gsub, an __index metamethod,
// coroutines, or a parser that is 150 brackets deep when load asks for more text.
TEST_F(LuaStates, EndlessRecursionIsAScriptErrorWhateverWayItTakes) {
  for (const char* again : {
           "function again() return 1 + again() end",
           "function again() Client.Relay(again) end",
           "function again() ('a'):gsub('a', again) end",
           "local names = {} "
           "setmetatable(names, {__index = function(_, name) return (name:gsub('%w+', names)) end}) "
           "function again() return names.hero end",
           "function again() coroutine.wrap(again)() end",
           "function again() assert(coroutine.resume(coroutine.create(again))) end",
           "function again() local parts = {('('):rep(150)} "
           "assert(load(function() return table.remove(parts) or again() end)) end",
       }) {
    Run(again);
    EXPECT_THAT(Run("again()"), HasSubstr("stack overflow")) << again;
  }
}

TEST_F(LuaStates, GlobalsAndMethodsAreCalledByName) {
  Run("function Sum(...) local sum = 0 for _, n in ipairs{...} do sum = sum + n end return sum end "
      "Class = {Add = function(self, n) return self.base + n end} "
      "object = setmetatable({base = 10, NoFunction = 1}, {__index = Class})");
  // Tail is spread into separate arguments: 1 + 2 + 3.5 + 4 is 10.5, cut to 10 for the int.
  EXPECT_EQ(lua->Call<int>("Sum", 1, Tail{2, 3.5}, 4u), 10);
  // A missing function is logged and gives the default value instead of throwing.
  EXPECT_EQ(lua->Call<int>("Missing"), 0);
  EXPECT_THAT(TakeLog(), Lines("the scripts have no function \"Missing\""));

  const auto object = lua->Globals().Get<LuaTableRef>("object");
  // Add is found through the __index of the metatable, and the object is passed as self: 10 + 5.
  EXPECT_EQ(object.CallMethod<int>("Add", 5), 15);
  EXPECT_FALSE(lua->RunChunk<bool>("return"));
  // A member that exists but is no function gives the default as well.
  EXPECT_EQ(object.CallMethod<int>("NoFunction"), 0);
  EXPECT_TRUE(object.GetFunction("Add"));
  EXPECT_FALSE(object.GetFunction("Missing"));
  // None of the calls above, failed ones included, may leave a value on the stack.
  EXPECT_EQ(lua_gettop(lua->GetStack()), 0);
}

TEST_F(LuaStates, TablesAreMadeReadAndWalkedAndTheirMetamethodsRunProtected) {
  const LuaTableRef table = lua->NewTable();
  table.Set(1, "one");
  table.Set("list", List{1, Map{{"key", true}}});
  lua->Globals().Set("made", table);
  // Lua evaluates the right side before it assigns, so flag gets true although the same statement
  // removes the list.
  Expect({{"made.list, flag = nil, made.list[2].key made.n = 2 return made[1], flag", "one true"}});
  using Entry = std::pair<Value, Value>;
  // The list is gone and n has been added. Keys arrive as doubles, and Lua promises no order.
  EXPECT_THAT(table.Entries(), testing::UnorderedElementsAre(Entry(1.0, "one"), Entry("n", 2.0)));

  Run("setmetatable(made, {__index = function() error('strict') end})");
  // Reading can run script code, so an error in a metamethod has to arrive as a C++ exception.
  EXPECT_THAT([&] { table.Get("missing"); }, Raises("case:1: strict"));
  EXPECT_THAT([&] { table.Set(Value(), 1); }, Raises("index is nil"));
  EXPECT_THAT([&] { table.Get<int>(1); }, Raises("gave string where int32 was expected"));
  // A reference belongs to the state that made it and can't be stored in a second one.
  EXPECT_THAT([&] { LuaState().Globals().Set("alien", table); }, Raises("another Lua state"));
}

TEST_F(LuaStates, CopiesOfAReferenceShareItsReleaseAndTheValueCanBeCollected) {
  // The weak table does not count as an owner, so keep is at first the only thing in Lua that
  // holds the function.
  Run("weak = setmetatable({}, {__mode = 'v'}) local n = 0 weak[1] = function() n = n + 1 return n end keep "
      "= weak[1]");
  const auto get = [&] { return lua->RunChunk<LuaFunctionRef>("return weak[1]"); };
  // copy shares the hold of first, while own comes from a second lookup and has its own. They
  // compare equal because they mean the same function.
  LuaFunctionRef first = get(), copy = first, own = get();
  EXPECT_EQ(first, own);
  // Releasing first empties copy too, and doing it twice must not disturb own, which still calls
  // the function.
  first.Release();
  first.Release();
  EXPECT_EQ(std::tuple(bool(copy), copy.Call<int>(), own.Call<int>()), std::tuple(false, 0, 1));

  // With keep and own gone, a hold left over from the released pair would show here as a function
  // that survives the collection.
  Run("keep = nil");
  own = {};
  lua->CollectGarbage();
  EXPECT_FALSE(get());
}

TEST_F(LuaStates, ReferencesOutliveTheirStateEvenIfAScriptDisposesIt) {
  const LuaTableRef globals = lua->Globals();
  const auto function =
      lua->RunChunk<LuaFunctionRef>("return function() Client.Dispose() return 'went on' end");
  const Delegate<void()> delegate = function;
  // The script closes its own state in mid-call, yet must finish and deliver its result.
  EXPECT_EQ(function.Call<std::string>(), "went on");
  lua->Call("Missing");
  lua->RunFile("fails");
  // The first round runs with the state disposed but its object still there, the second after the
  // object itself is destroyed. Both times references are empty, calls give defaults and writes do
  // nothing.
  for (int round = 0; round < 2; ++round, lua.reset()) {
    EXPECT_FALSE(function || globals || delegate);
    EXPECT_EQ(function.Call<std::string>(), "");
    globals.Set("x", 1);
    EXPECT_TRUE(globals.Get("x").IsNone() && globals.Entries().empty());
  }
}

TEST_F(LuaStates, TheLoopRaisesFrameEventsAndPrintReachesItsListeners) {
  std::vector<std::string> printed;
  LuaState::Printed().Add(Action<std::string_view>::Unowned([&](auto text) { printed.emplace_back(text); }));
  lua->Start();
  const Ref<ScriptLoop> loop = SceneObject::Create("driver")->Add<ScriptLoop>();
  loop->state = *lua;
  Run("OnLateFrame:Add(function() print('late', nil) end) OnFrame:Add(function() error('tired') end) "
      "OnFrame:Add(print)");
  // One second at half speed passes 0.5 to OnFrame.
  Clock::SetTimeScale(0.5f);
  Step(1);
  loop->SetEnabled(false);
  Step(1);
  // OnFrame comes before OnLateFrame although it was subscribed to later, and print still runs
  // after the function that failed. Nothing is added by the second step, as the loop is disabled
  // by then.
  EXPECT_THAT(printed, ElementsAre("0.5", "late\tnil"));
  EXPECT_THAT(TakeLog(), Lines("case:1: tired"));
}

using LuaStateThreads = LuaStates;

TEST_F(LuaStateThreads, AWorkerMayDropTheLastCopyOfAScriptsDelegate) {
  // The delegate is the only strong hold on the function, since the table is weak.
  Delegate<void()> delegate = lua->RunChunk<LuaFunctionRef>(
      "weak = setmetatable({}, {__mode = 'v'}) local n weak[1] = function() return n end return weak[1]");
  // The worker drops that hold and is joined at once, so the two threads never use the state
  // together. The step and the collection must then find the function without an owner.
  std::jthread([&] { delegate = nullptr; }).join();
  Step();
  lua->CollectGarbage();
  EXPECT_EQ(Run("return weak[1]"), "nil");
}
}  // namespace
}  // namespace platform
