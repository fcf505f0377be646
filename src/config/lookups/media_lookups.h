#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "config/codec/rows.h"
#include "config/tables/game_data_table.h"
#include "platform/core/singleton.h"

// Music, sounds and videos. Each call reads the table as it is then. For a missing row it gives null, 0 or
// the empty text, and an absent path is empty too. Main thread only.

// A missing row is never logged.
class music_helper {
 public:
  static const music_helper& GetInstance() { return platform::Singleton<music_helper>(); }

  config::RowPtr<GameData::music> GetMusicData(int32_t musicId) const;
  config::RowPtr<GameData::music> GetBgMusicByMusicID(int32_t musicId) const { return GetMusicData(musicId); }
  float GetMusicVolumn(int32_t musicId) const;
  // Draws one of these ids. Raises if there is none, or if the one that is drawn is no integer.
  int32_t GetRandomMusic(std::span<const std::string> musicIds) const;
};

// A missing row is logged in the editor only.
class sound_helper {
 public:
  static config::RowPtr<GameData::sound> GetSoundData(int32_t id);
  static std::string Path(int32_t id);
  static int32_t Priority(int32_t id);
  static int32_t Loop(int32_t id);
  // In hundredths.
  static int32_t Pitch(int32_t id);
  // 1 where the row says 0.
  static float Volume(int32_t id);
};

// A missing row is logged. The id 0 stands for no video, even if the table has such a row.
class video_helper {
 public:
  static config::RowPtr<GameData::video> GetVideoData(int32_t id);
  // For the id 0 this one logs nothing.
  static std::string GetPath(int32_t id);
  // In the order of the table's keys.
  static std::vector<std::string> GetAllPath();
  // The name of the file that is played: for "Video/Logo.MP4" that is "video$logo.mp4".
  static std::string FlattenPath(std::string_view path);
  // The name under which that file is stored: "video$logo.mp4.u".
  static std::string TransformPathToPhysicalPath(std::string_view path);
};
