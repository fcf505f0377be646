#include "resource/loader/shipped_url.h"

#include "foundation/files/safe_path.h"
#include "foundation/http/urls.h"
#include "foundation/system/running_platform.h"
#include "foundation/text/const_string.h"
#include "platform/files/folders.h"
#include "resource/pool/object_pool.h"

using platform::Folders;

std::string ShippedUrl(std::string_view fileName, std::string_view subfolder) {
  const ObjectPool& pool = ObjectPool::Instance();
  const bool isPackaged = pool.isReleaseMode || foundation::IsOnPhone();
  std::string folder = pool.ASSET_ROOT_PATH;
  if (isPackaged)
    folder = Folders::Instance().PackageLocation() + '/' + ConstString::Instance().ResourcesPath + '/';
  return foundation::LocalUrl(foundation::SafePath::JoinName(folder.append(subfolder), fileName));
}
