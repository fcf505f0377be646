#include "config/lookups/media_lookups.h"

#include "config/lookups/row_fetch.h"
#include "config/tables/xml_manager.h"
#include "foundation/files/io_utils.h"
#include "foundation/log/logger_helper.h"
#include "foundation/system/random_utils.h"
#include "foundation/text/const_string.h"
#include "foundation/text/number_text.h"
#include "foundation/text/text_utils.h"
#include "platform/core/error.h"

using namespace config;
using GameData::music, GameData::sound;

namespace {
constexpr RowFetch Music(XMLManager::music, {MissingRow::Silent});
constexpr RowFetch Sounds(XMLManager::sound, {MissingRow::LoggedInEditor, "[音效语音配置表]未包含项: {0}"});
constexpr RowFetch Videos(XMLManager::video, {MissingRow::Logged, "[视频配置表]未包含项: {0}"});

constexpr int32_t MusicDrawRange = 1000;
constexpr float FullVolume = 1;
constexpr int32_t NoVideo = 0;
}  // namespace

RowPtr<music> music_helper::GetMusicData(int32_t musicId) const { return Music.Find(musicId); }

float music_helper::GetMusicVolumn(int32_t musicId) const {
  return Music.CellOr(musicId, &music::__volume, 0);
}

int32_t music_helper::GetRandomMusic(std::span<const std::string> musicIds) const {
  if (musicIds.empty()) throw platform::Error("there is no music to choose from");
  const size_t place = musicIds.size() == 1 ? 0 : RandomUtils::GetRandomInt(MusicDrawRange) % musicIds.size();
  return foundation::ParseNumber<int32_t>(musicIds[place]);
}

RowPtr<sound> sound_helper::GetSoundData(int32_t id) { return Sounds.Find(id); }

std::string sound_helper::Path(int32_t id) {
  const auto row = GetSoundData(id);
  return row ? std::string(row->__path) : std::string();
}

int32_t sound_helper::Priority(int32_t id) { return Sounds.CellOr(id, &sound::__priority, 0); }

int32_t sound_helper::Loop(int32_t id) { return Sounds.CellOr(id, &sound::__loop, 0); }

int32_t sound_helper::Pitch(int32_t id) { return Sounds.CellOr(id, &sound::__pitch, 0); }

float sound_helper::Volume(int32_t id) {
  const auto row = GetSoundData(id);
  if (!row) return 0;
  return row->__volume != 0 ? row->__volume : FullVolume;
}

RowPtr<GameData::video> video_helper::GetVideoData(int32_t id) {
  if (id != NoVideo) return Videos.Find(id);
  Videos.missing.Report(id);
  return nullptr;
}

std::string video_helper::GetPath(int32_t id) {
  if (id == NoVideo) return {};
  if (const auto row = GetVideoData(id)) return std::string(row->__path);
  LoggerHelper::Error("[sound_helper:Path]=>ID: {0} 的视频路径是空,把[视频配置表]中数据配全!", id);
  return {};
}

std::vector<std::string> video_helper::GetAllPath() {
  const auto table = XMLManager::video();
  std::vector<std::string> paths;
  for (const int32_t id : table.Keys()) {
    if (id != NoVideo) paths.emplace_back(table.Require(id)->__path);
  }
  return paths;
}

std::string video_helper::FlattenPath(std::string_view path) {
  return foundation::ReplaceAll(IOUtils::PathNormalize(path), "/", "$");
}

std::string video_helper::TransformPathToPhysicalPath(std::string_view path) {
  return FlattenPath(path) + ConstString::Instance().U_SUFFIX;
}
