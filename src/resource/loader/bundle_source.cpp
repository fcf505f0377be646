#include "resource/loader/bundle_source.h"

#include "foundation/files/safe_path.h"
#include "foundation/http/urls.h"
#include "foundation/text/text_utils.h"
#include "platform/core/engine_log.h"
#include "platform/files/files.h"
#include "resource/loader/shipped_url.h"
#include "resource/pool/object_pool.h"
#include "resource/reskin/sockpuppet_loader.h"

using namespace platform;
using foundation::LocalUrl, foundation::LowerCased, foundation::SafePath;

namespace {
BundleSource::Location OnDisk(const std::string& path) {
  const bool takesRequest = ObjectPool::Instance().IsWWW;
  return {takesRequest ? LocalUrl(path) : path, takesRequest};
}
}  // namespace

void BundleSource::InitExternalExistsFilesDict() {
  RunLogged("the folder of copies", [&] {
    for (const std::string& name : Files::List(ObjectPool::Instance().ASSET_ROOT_PATH))
      externalExistsFiles.insert(name);
  });
}

BundleSource::Location BundleSource::GetAssetUrl(std::string_view physicalPath) {
  const ObjectPool& pool = ObjectPool::Instance();
  const std::string name = LowerCased(physicalPath);
  const std::string copy = SafePath::JoinName(pool.ASSET_ROOT_PATH, name);
  if (Files::Exists(copy)) {
    externalExistsFiles.insert(name);
    return OnDisk(copy);
  }
  const std::string unpacked = SafePath::JoinName(pool.ASSET_SP_PATH, name);
  if (Files::Exists(unpacked)) return OnDisk(unpacked);
  if (!remoteUrl.empty() && !StreamingAssetsFilesInfo.contains(name)) return {remoteUrl + name, true};

  const SockpuppetLoader& reskin = SockpuppetLoader::Instance();
  const std::string file = reskin.Sockpuppet ? reskin.GetSockpuppetName(name) : name;
  return {ShippedUrl(file), true, reskin.Sockpuppet};
}

bool BundleSource::IsStored(std::string_view physicalPath) const {
  return externalExistsFiles.contains(LowerCased(physicalPath));
}

void BundleSource::SaveToExternal(std::string_view physicalPath, std::string_view bytes) {
  if (!canSaveToExternal || IsStored(physicalPath)) return;
  const std::string name = LowerCased(physicalPath);
  RunLogged("the copy of a bundle", [&] {
    Files::Replace(SafePath::JoinName(ObjectPool::Instance().ASSET_ROOT_PATH, name), bytes);
    externalExistsFiles.insert(name);
  });
}

void BundleSource::SetRemoteURL(std::string_view address) {
  if (address.empty()) return;
  remoteUrl = address;
  if (!address.ends_with('/')) remoteUrl += '/';
}
