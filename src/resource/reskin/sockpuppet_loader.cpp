/*
 * Translates the names that the game asks for into those under which a reskinned build stores its
 * files. One map is filled from a text of lines and one from a ready map, both through the same
 * check of the stored name. The two getters read these maps and fall back on the name they were
 * given.
 */
#include "resource/reskin/sockpuppet_loader.h"

#include "foundation/files/safe_path.h"
#include "foundation/log/logger_helper.h"
#include "foundation/text/text_utils.h"
#include "platform/core/error.h"

namespace {
using namespace foundation;

// The try block spans one entry, so a refused name costs that entry alone and the loop of the
// caller goes on.
void AddStored(SockpuppetLoader::Names& names, std::string_view name, std::string_view stored) try {
  names.Set(name, SafePath::JoinName({}, stored));
} catch (const platform::Error& error) {
  LoggerHelper::Error(WithoutStack("No stored name for {0}: {1}"), name, error.what());
}

std::string Find(const SockpuppetLoader::Names& names, std::string_view key, std::string_view name) {
  const std::string* stored = names.Find(key);
  return stored ? *stored : std::string(name);
}
}  // namespace

void SockpuppetLoader::Initialize(std::string_view nameMap) {
  if (nameMap.empty()) {
    // The map keeps its entries here; only the flag changes.
    Sockpuppet = false;
    return;
  }
  dictNameReference.Clear();
  for (const std::string_view line : Split(nameMap, '\n')) {
    const std::vector<std::string_view> parts = Split(line, '|');
    // A line without a bar is skipped. "ab12|ui_login" is kept with the key "ui_login" and the
    // value "ab12".
    if (parts.size() > 1) AddStored(dictNameReference, TrimEnd(parts[1]), parts[0]);
  }
}

void SockpuppetLoader::SetSingleSprites(const Names& sprites) {
  dictSingleSpriteReference.Clear();
  for (const auto& [name, stored] : sprites) AddStored(dictSingleSpriteReference, name, stored);
}

std::string SockpuppetLoader::GetSockpuppetName(std::string_view name) const {
  // Only the key is put in lower case; the fallback keeps the case that the caller used.
  return Find(dictNameReference, LowerCased(name), name);
}

std::string SockpuppetLoader::GetSingleSpriteName(std::string_view name) const {
  return Find(dictSingleSpriteReference, name, name);
}
