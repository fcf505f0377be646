#pragma once

#include <string>
#include <string_view>

#include "foundation/text/const_string.h"

// The texts by which the loader tells paths, keys and descriptions.
struct LoaderNames : foundation::Names<LoaderNames> {
  // Whether the key is that of a description, and not of the asset itself.
  static bool IsDescription(std::string_view key) { return key.find(Instance().SHADOW) != key.npos; }

  // How the physical paths of special bundles end.
  const std::string POSTFIX_ENGINE = Text(11187);
  const std::string POSTFIX_FOLDER = Text(11188);
  const std::string POSTFIX_ADVANCED = Text(11189);
  const std::string POSTFIX_SELECTION = Text(11190);
  const std::string SHADER_PHYSICAL_PATH = Text(11191);
  const std::string U_SUFFIX = ConstString::Instance().U_SUFFIX;

  // Descriptions: the mark in their keys, their member with the kind, and the kinds.
  const std::string SHADOW = Text(169);
  const std::string TYPE = Text(170);
  const std::string TYPE_MATERIAL = Text(171);
  const std::string TYPE_CONTROLLER = Text(172);
  const std::string TYPE_PREFAB = Text(173);
  const std::string ShadowFolder = Text(11193);  // where those of the package lie

  const std::string AssetLoader = Text(176);  // the object that carries the loader
};
