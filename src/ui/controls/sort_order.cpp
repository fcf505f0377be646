#include "ui/controls/sort_order.h"

#include <string>
#include <utility>

#include "foundation/log/logger_helper.h"
#include "foundation/text/a10001.h"
#include "platform/scene/scene.h"
#include "ui/controls/sort_numbers.h"

using namespace platform;

namespace {
struct Rebuild : ui::SortNumbers<SortOrder> {
  bool isWanted = false;
};

struct InterfaceNames : foundation::Names<InterfaceNames> {
  const std::string UIRoot = Text(11029);
};

Ref<SceneObject> FindInterface() { return Scenes::Find(InterfaceNames::Instance().UIRoot); }

template <class T> bool LogOrders(const SceneObject& tree, std::string_view kind) {
  const std::vector<Ref<T>> all = tree.GetAllInChildren<T>();
  for (const Ref<T>& one : all)
    LoggerHelper::Error("{0}---{1} sortOrder---{2}", one->GetOwner().GetName(), kind, one->sortingOrder);
  return !all.empty();
}
}  // namespace

void SortOrder::RebuildAll() { Singleton<Rebuild>().isWanted = true; }

void SortOrder::ShowOrder() {
  const Ref<SceneObject> interface = FindInterface();
  if (interface && !LogOrders<Canvas>(*interface, "canvas")) LogOrders<Renderer>(*interface, "renderer");
}

void SortOrder::OnCreated() { canvas = GetOwner().GetInChildren<Canvas>(true); }

void SortOrder::OnLateFrame() {
  Rebuild& rebuild = Singleton<Rebuild>();
  if (!std::exchange(rebuild.isWanted, false)) return;
  if (const Ref<SceneObject> interface = FindInterface()) rebuild.Add(*interface);
  rebuild.GiveOut();
}
