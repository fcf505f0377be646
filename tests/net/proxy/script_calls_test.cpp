/*
 * Runs Lua chunks that call an entity's server methods and compares what the test server prints
 * for them with the expected text. The constructor binds the script world and brings the player
 * in. Send() then runs a chunk and plays two frames, so that the calls can arrive before they are
 * read.
 */
#include "net/entity/entity.h"
#include "net/proxy/connection_test.h"
#include "platform/script/lua_state.h"

namespace test {
namespace {
using testing::ElementsAre;

// What a script gives to a call, as the server reads it.
class ScriptCalls : public ConnectionTest {
 protected:
  ScriptCalls() {
    lua.BindAll();
    lua.Globals().Set("me", me);
    servers.Run("wait_for('entry') attach('Avatar', {name = 'Ann'})");
    Enter();
    // Drops what came in during the entry, so that it can't show up in the first Send().
    servers.TakeReceived();
  }

  std::vector<std::string> Send(std::string_view script) {
    lua.RunChunk(script);
    Play(FrameSeconds, 2);
    return Received();
  }

  platform::LuaState lua;
  Entity me;
};

TEST_F(ScriptCalls, BringEachDeclaredType) {
  // 9007199254740993 is 2^53 + 1, which a double would round to 9007199254740992, so the script
  // has to give it as an int64. The text '-7' arrives as a number.
  EXPECT_THAT(
      Send(R"(
    local id = int64.new('9007199254740993')
    me:RpcCall('every_type_req', {'Ann', -1, 255, -1, 65535, '-7', 4294967295, id, int64.new('18446744073709551615'),
                                  -5, 1.5, 0.1, true, 'a\0\255', '', {id = id}}))"),
      ElementsAre("every_type_req(\"Ann\", -1, 255, -1, 65535, -7, 4294967295, 9007199254740993, "
                  "18446744073709551615, -5, 1.5, 0.1, True, [61 00 FF], [], {id=9007199254740993})"));
}

TEST_F(ScriptCalls, BringTablesInAFixedOrder) {
  // Number keys come first, by value (-2, 1, 7), then text keys (1e, a, b). The key '1e' stays
  // text, and true and false arrive as 1 and 0.
  EXPECT_THAT(
      Send(R"(
    local bag = {b = true, a = 'x', [7] = 9007199254740992, [-2] = 1.5, [1] = {false, {}}, ['1e'] = 1e9}
    me:RpcCall('action_req', {4, bag})
    me:ActionRpcCall('action_req', 5, {9007199254740991, {bag[1]}}))"),
      ElementsAre("action_req(4, {-2=1.5, 1={1=0, 2={}}, 7=9007199254740992, 1e=1000000000, a=\"x\", b=1})",
                  "action_req(5, {1=9007199254740991, 2={1={1=0, 2={}}}})"));
}

TEST_F(ScriptCalls, FailAsAWholeForWhatNoTableCanBring) {
  // The last table holds itself twice, so a walk that doesn't notice cycles would not end. The
  // valid 1 before the table doesn't arrive either.
  for (const std::string_view table :
       {"{print}", "{me}", "{[1.5] = 1}", "{[true] = 1}", "{[int64.new('1')] = 1}", "{1, ['1'] = 2}",
        "{[''] = 1}", "{0 / 0}", "{-1 / 0}", "(function() local t = {} t[1], t[2] = t, t return t end)()"}) {
    EXPECT_THAT(Send(fmt::format("me:RpcCall('action_req', {{1, {}}})", table)), ElementsAre()) << table;
    EXPECT_THAT(TakeLog(), Lines("action_req")) << table;
  }
}
}  // namespace
}  // namespace test
