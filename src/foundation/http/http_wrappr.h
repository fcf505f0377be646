#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "foundation/system/installed.h"
#include "platform/core/delegate.h"
#include "platform/net/web_request.h"
#include "platform/render/texture.h"
#include "platform/scene/component.h"

// Downloads of http, https, file and package URLs, as routines of the start-up driver. Each operation returns
// at once, and fails after a minute of silence. Main thread only; it logs through `DriverLogger` alone.
//
// A callback may be left out, and the views that it gets last for the call. One that raises is logged, and
// followed by the report of a failure. With `isAssetBundle` the answer is a bundle, and its content counts.
class HttpWrappr : public foundation::Installed<HttpWrappr> {
 public:
  // `assetData` is the answer as it came.
  using DataAction =
      platform::Action<std::string_view /*url*/, std::string_view /*data*/, std::string_view /*assetData*/>;
  using ErrorAction = platform::Action<std::string_view /*url*/, std::string_view /*error*/>;
  // `received` and `total` are always 0.
  using ProgressAction = platform::Action<float /*fraction*/, int64_t /*received*/, int64_t /*total*/>;
  using TextAction = platform::Action<std::string_view /*url*/, std::optional<std::string_view> /*text*/>;
  using ImageAction = platform::Action<std::string_view /*url*/, platform::Ref<platform::Texture>>;

  explicit HttpWrappr(platform::Component& driver) : driver(driver) {}

  // `LoadWwwData` and `LoadWwwFile` look for the answer once a second of game time, so they take a second at
  // least. With `isBytes` a bundle is not opened; else `data` is its first asset.
  void LoadWwwData(std::string_view url, bool isAssetBundle, DataAction callback, ErrorAction errcallback,
                   bool isBytes = false);
  // The file is the answer as it came, bundle or not. `progress` is called in each frame until it is in.
  void LoadWwwFile(std::string_view url, std::string_view filePath, bool isAssetBundle,
                   ProgressAction progress, platform::Action<std::string_view /*url*/> callback,
                   ErrorAction errcallback);

  // Both forms add a query that no cache knows. The first tells the URL with that query. It gives an empty
  // text for a request that failed, and none only after an error line.
  void LoadWwwText(std::string_view url, bool isAssetBundle, TextAction callback);
  void LoadWwwText(std::string_view url, bool isAssetBundle, platform::Action<std::string_view> sucallback,
                   platform::Action<std::string_view /*error*/> errcallback);

  // Takes a path, and tells its `LocalUrl`. The texture is the caller's; null on failure.
  void LoadWwwImage(std::string_view path, bool isAssetBundle, ImageAction callback);

 private:
  struct Download;

  void Start(Download download);
  static platform::Routine<> Finish(std::shared_ptr<platform::WebRequest> request, Download download);

  platform::Ref<platform::Component> driver;
};
