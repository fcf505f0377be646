#include "ui/controls/game_style.h"

#include "platform/types/type_registry.h"

void ui::TakeLook(platform::Component& control, const platform::Component& style,
                  std::initializer_list<std::string_view> fields) {
  const platform::Type& type = platform::TypeRegistry::Instance().Of(control);
  for (const std::string_view name : fields) {
    const platform::Property* field = type.FindProperty(name);
    field->Set(&control, field->Get(&style));
  }
}
