#include "config/reload/reload_xml_callbacks.h"

#include <algorithm>
#include <ranges>
#include <vector>

#include "config/lookups/global_params_helper.h"
#include "foundation/text/a10001.h"
#include "platform/core/delegate.h"

using platform::Action;

namespace {
void OnReloadGlobalParams() { global_params_helper::OnReloadData(); }

struct Callbacks : foundation::Names<Callbacks> {
  const std::string GlobalParamsFile = Text(11163);
  const platform::OrderedMap<std::string, Action<>> ByFileName = {
      {GlobalParamsFile, Action<>::Of<&OnReloadGlobalParams>()},
  };
};
}  // namespace

void ReloadXmlCallbacks::OnReload(const config::HotInfo& files) {
  std::vector<Action<>> due;
  for (const std::string& name : std::views::keys(files)) {
    const Action<>* callback = Callbacks::Instance().ByFileName.Find(name);
    if (callback && std::ranges::find(due, *callback) == due.end()) due.push_back(*callback);
  }
  for (const Action<>& callback : due) callback();
}
