#include "loader/register_types.h"

#include "platform/script/binding.h"

namespace loader {
namespace {
using namespace platform;

void AddFileAccessManager(TypeRegistry&) {
  // rows of FileAccessManager
}

void AddSystemConfig(TypeRegistry&) {
  // rows of SystemConfig
}

void AddProgressBar(TypeRegistry&) {
  // rows of ProgressBar
}
}  // namespace

void RegisterTypes(TypeRegistry& types) {
  AddFileAccessManager(types);
  AddSystemConfig(types);
  AddProgressBar(types);
}
}  // namespace loader
