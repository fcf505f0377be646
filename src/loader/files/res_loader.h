#pragma once

#include <optional>
#include <sstream>
#include <string>
#include <string_view>

#include "platform/core/delegate.h"

// Built-in resources, stored files, and downloads of http, https, file and package URLs. Main thread only.
class ResLoader {
 public:
  // The view lasts for the call. No value tells of a failure.
  using ContentAction = platform::Action<std::string_view /*url*/, std::optional<std::string_view>>;
  using DoneAction = platform::Action<bool /*success*/>;

  // The file of this name in the config folder; without one, the built-in text of its bare name.
  static std::string LoadStringFromSystem(std::string_view fileName);
  static std::optional<std::string> LoadByteFromSystem(std::string_view path);

  // A missing resource is logged in the game's log, and gives the empty text.
  static std::string LoadStringFromResource(std::string_view name);
  static std::optional<std::string> LoadByteFromResource(std::string_view name);
  static std::optional<std::istringstream> LoadStreamFromResource(std::string_view name);

  // The downloads are routines of the loader's driver. Each calls its callback once, if there is one; an
  // exception of the callback is logged. With `isAssetBundle` the answer is a bundle, and its main text
  // counts. With `showProgress` the loading screen shows how far it is.

  // An empty URL fails inside the call.
  static void LoadWwwBytes(std::string_view url, bool isAssetBundle, ContentAction callback,
                           bool showProgress = false);
  // A request that fails still gives its text, such as the server's error page.
  static void LoadWwwText(std::string_view url, bool isAssetBundle, ContentAction callback,
                          bool showProgress = false);

  // Loads into a file, which is the old one or the new one, whole. Missing folders are made.
  static void LoadWwwBytes(std::string_view url, std::string_view targetPath, DoneAction callback,
                           bool showProgress = false);
  // Likewise, but the answer is a bundle, and the file its main text.
  static void ExportGameLoaderBytes(std::string_view url, std::string_view targetPath, DoneAction callback,
                                    bool showProgress = false);
  // A path that is a literal would pass for `isAssetBundle`.
  static void LoadWwwBytes(std::string_view, const char*, ContentAction, bool = false) = delete;
  // The zip beside a path or a URL.
  static std::string ZipOf(std::string_view file);
  // Fetches the zip beside `url` and unpacks it into the target's folder. If there is none, or it cannot be
  // unpacked or lacks the target, it fetches the file itself, unless that is the target and lies beside a
  // zip.
  static void LoadWwwAndUnzip(std::string_view url, std::string_view targetPath, DoneAction callback,
                              bool showProgress = false);
};
