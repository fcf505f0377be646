#include "foundation/system/system_config.h"
#include "lua/api/api_test.h"
#include "platform/core/device.h"
#include "platform/files/files.h"
#include "support/data_path.h"

namespace {
using namespace platform;
using test::Lines;

using LuaFacadeTables = test::ApiTest;

TEST_F(LuaFacadeTables, AreMadeOfTexts) {
  Expect({
      {"local t = LuaFacade.CSLuaStringToLuaTable('{s002hp=120,s004name=s003Ann}', 'me') return t.hp, t.name",
       "120 Ann"},
      {"return next(LuaFacade.CSLuaStringToLuaTable('', 'me'))", "nil"},
      {"return next(LuaFacade.CSLuaStringToLuaTable('  {} ', 'me'))", "nil"},
  });
}

TEST_F(LuaFacadeTables, AreEmptyAfterAFailure) {
  Expect({
      {"return next(LuaFacade.CSLuaStringToLuaTable(nil, 'me'))", "nil"},
      {"return next(LuaFacade.CSLuaStringToLuaTable('no table', 'me'))", "nil"},
  });
  EXPECT_THAT(TakeLog(), Lines("CSLuaStringToLuaTable inputString is null. src: me",
                               "_luaTableCache is null: inputString: no table src: me"));
}

TEST_F(LuaFacadeTables, AreReadFromBytes) {
  Expect({
      {"return unpack(LuaFacade.BytesDesToIntArray('\\255\\8\\5\\8\\7', 1, 4))", "5 7"},
      {"LuaFacade.BytesDesToIntArray('\\8', 0, 3)", "case:1: cannot read 3 bytes from place 0 of 1 bytes"},
  });
}

TEST_F(LuaFacadeTables, AreGivenToTheEditorAsXml) {
  const auto setUp = [this] {
    Files::MakeFolders(test::DataPath("data/xml/more.xml"));
    Files::Write(test::DataPath("data/xml/door.xml"), "<root/>");
    Files::Write(test::DataPath("data/xml/door.txt"), "no table");
    SystemConfig::Instance().ResPath = test::DataPath("");
  };
  constexpr std::string_view Show =
      "for name, text in pairs(LuaFacade.GetReloadXmlMap()) do Record(name, text) end";
  setUp();
  Run(Show);
  EXPECT_THAT(TakeCalls(), testing::IsEmpty());

  client.options.platform = static_cast<int32_t>(RuntimePlatform::WindowsEditor);
  Restart();
  setUp();
  RunMain("");
  Run(Show);
  EXPECT_THAT(TakeCalls(), testing::ElementsAre("door(<root/>)"));
}
}  // namespace
