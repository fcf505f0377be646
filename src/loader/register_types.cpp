/*
 * Makes the loader's types known to scripts, under the names by which scripts reach them. The
 * helpers each fill the registry that they are given with rows, which tie a script name to a C++
 * member. Where the two sides differ, a small adapter stands between them: pairs travel as
 * `KeyedFile` tables, and nil texts become empty ones.
 */
#include "loader/register_types.h"

#include "loader/configuration/add_system_config.h"
#include "loader/files/file_access_manager.h"
#include "loader/screens/progress_bar.h"
#include "loader/update/platform_update_callback.h"
#include "platform/render/font.h"
#include "platform/render/sprite.h"
#include "platform/script/binding.h"

namespace loader {
namespace {
using namespace platform;

// For scripts a pair is a table. Its value is a name in a request, and bytes or nil in an answer.
struct KeyedFile {
  std::string key;
  std::optional<std::string> value;
};

// Turns the script's tables into requests, and the answers back into tables. The key is only
// passed along, so that a script can tell which bytes belong to which of its requests.
std::vector<KeyedFile> LoadKeyedFiles(const std::vector<KeyedFile>& names) {
  FileAccessManager::Requests requests;
  // A nil name is asked for as an empty one, so its key still takes part in the request.
  for (const auto& [key, name] : names) requests.emplace_back(key, name.value_or(""));
  std::vector<KeyedFile> answers;
  // The bytes are moved out of the answers, which spares a second copy of whole files.
  for (auto& [key, bytes] : FileAccessManager::LoadFiles(requests))
    answers.push_back({key, std::move(bytes)});
  return answers;
}

void AddFileAccessManager(TypeRegistry& types) {
  types.Add<KeyedFile>("KeyedFile").Field("Key", &KeyedFile::key).Field("Value", &KeyedFile::value);
  // `LoadFiles` is bound to the adapter above and not to the member, whose pairs have no script
  // type here.
  types.Add<FileAccessManager>("FileAccessManager")
      .Constructor<>()
      .Method("IsFileExist", &FileAccessManager::IsFileExist)
      .Method("GetFileNamesByDirectory", &FileAccessManager::GetFileNamesByDirectory)
      .Method("LoadText", &FileAccessManager::LoadText)
      .Method("LoadBytes", &FileAccessManager::LoadBytes)
      .Method("LoadFileBlock", &FileAccessManager::LoadFileBlock)
      .Method("LoadFiles", &LoadKeyedFiles)
      .Method("DecompressFile", &FileAccessManager::DecompressFile, Action<int64_t>());
}

void AddProgressBar(TypeRegistry& types) {
  using Bar = ProgressBar;
  using Text = std::optional<std::string>;  // nil clears a label
  // The type in which `Backgrounds` keeps its cache. It is live, so a script that changes the list
  // changes what the loading screen shows next.
  types.AddLiveList<Ref<Sprite>>("SpriteList");
  // `UpdateProgress` and `UpdateBg` have two rows each, one for each overload. The casts name the
  // overload, as a bare member pointer would be ambiguous. The names in quotes are what scripts
  // use, so renaming a C++ member must leave them alone.
  types.Add<Bar, Object>("ProgressBar")
      .Constructor<Ref<SceneObject>, float, float>()
      .Property("Instance", &Bar::Instance)
      .Field("prefab", &Bar::prefab)
      .Field("LoadingBarGo", &Bar::LoadingBarGo)
      .Field("IsShowing", &Bar::IsShowing)
      .Field("IsShowFloatText", &Bar::IsShowFloatText)
      .Field("HideLoadingBar", &Bar::HideLoadingBar)
      .Field("HideDelay", &Bar::HideDelay)
      .Field("SeedRate", &Bar::SeedRate)
      .Field("step", &Bar::step)
      .Property("BgCache", &Bar::BgCache)
      .Method("Show", &Bar::Show)
      .Method("ShowChange", &Bar::ShowChange)
      .Method("ShowChangeByLevelAndOpenServerDay", &Bar::ShowChangeByLevelAndOpenServerDay)
      .Method("UpdateProgress", static_cast<void (Bar::*)(float, bool)>(&Bar::UpdateProgress))
      .Method("UpdateProgress", static_cast<void (Bar::*)(int32_t, int32_t)>(&Bar::UpdateProgress))
      .Method("UpdateFileSize", &Bar::UpdateFileSize)
      .Method("Reset", &Bar::Reset)
      .Method("UpdateTip", [](Bar& bar, Text tip) { bar.UpdateTip(tip.value_or("")); })
      .Method("UpdateFloatText", [](Bar& bar, Text text) { bar.UpdateFloatText(text.value_or("")); })
      .Method("ShowFloatText", &Bar::ShowFloatText)
      .Method("SetFloatTipVisibility", &Bar::SetFloatTipVisibility)
      .Method("SetLoadingBarGoVisible", &Bar::SetLoadingBarGoVisible)
      .Method("UpdateFont", &Bar::UpdateFont)
      .Method("AddGameObject", &Bar::AddGameObject)
      .Method("UpdateBg", static_cast<void (Bar::*)(Ref<Sprite>)>(&Bar::UpdateBg))
      .Method("UpdateBg", static_cast<void (Bar::*)(Ref<Texture>)>(&Bar::UpdateBg))
      .Method("LoadDefaultImage", &Bar::LoadDefaultImage)
      .Method("SetFixProgressIds", &Bar::SetFixProgressIds)
      .Method("SetOutterProgressIds", &Bar::SetOutterProgressIds)
      .Method("RebootGame", &Bar::RebootGame)
      .Method("Close", &Bar::Close, Action<>())
      .Method("UpdateSkin", &Bar::UpdateSkin)
      .Method("Dispose", &Bar::Dispose);
}

// Adds one handler for each entry of `Answers`, so a new entry there needs no change here. The
// text goes to the entry, and the component that receives the message is not used.
void AddPlatformUpdateCallback(TypeRegistry& types) {
  using Callback = PlatformUpdateCallback;
  Rows<Callback> rows = types.Add<Callback, Component>("PlatformUpdateCallback");
  for (const Callback::Answer& answer : Callback::Answers) {
    // The capture refers to the element in `Answers`, not to a local, because the loop variable is
    // itself a reference. With a copy in the loop the handlers would be left with a dangling
    // reference.
    const auto hear = [&answer](Callback&, const std::string& text) { answer.Take(text); };
    rows.Handler(answer.message, hear);
  }
}
}  // namespace

void RegisterTypes(TypeRegistry& types) {
  AddFileAccessManager(types);
  AddSystemConfig(types);
  AddProgressBar(types);
  AddPlatformUpdateCallback(types);
}
}  // namespace loader
