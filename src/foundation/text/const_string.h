/*
 * Gathers paths, file names and suffixes from the text table into one shared set of constants. All
 * fields are filled together when `Instance` is first called, so the table must be loaded by then:
 * an id that it lacks leaves its field empty for the rest of the run.
 */
#pragma once

#include <string>

#include "foundation/text/a10001.h"

// The files, folders and suffixes of loader and game.
struct ConstString : foundation::Names<ConstString> {
  const std::string ASSET_FILE_HEAD = Text(110001);  // before a path in the package folder
  const std::string U_SUFFIX = Text(110002);         // asset bundles
  const std::string MK_SUFFIX = Text(110003);        // resource manifests
  const std::string DLL_SUFFIX = Text(110004);
  const std::string XML_SUFFIX = Text(110005);
  const std::string BM_SUFFIX = Text(110006);  // block maps

  const std::string CONFIG_SUB_FOLDER = Text(110007);
  const std::string ENTITY_DEFS_PATH = Text(110008);
  const std::string DYNAMIC_MAPS_PATH = Text(110009);
  const std::string DEFINE_LIST_FILE_NAME = Text(110010);
  const std::string RUNTIME_RESOURCE_PATH = Text(110011);
  const std::string GAME_LOADER_DLL = Text(110012);

  const std::string RutimeResource = Text(110013);  // follows the data folder
  // Joined from a field above, as `LogoPath` is. Members are set in the order of their
  // declaration, so `RutimeResource` must stay ahead of both.
  const std::string RutimeResourceConfig = RutimeResource + Text(110014);
  const std::string ResourcesPath = Text(110023);
  const std::string LogoPath = RutimeResource + Text(110015);
  const std::string LocalLogo = Text(110016);
  const std::string LocalLoginBG = Text(110017);

  const std::string SystemConfigFile = Text(110018);
  const std::string SystemConfigExFile = Text(110019);
  const std::string SystemConfigAndroidFile = Text(110020);
  const std::string SystemConfigIOSFile = Text(110021);
  const std::string SystemConfigWebFile = Text(110022);
};
