#include "ui/widgets/lua_ui_rotate_model.h"

#include "foundation/log/logger_helper.h"
#include "ui/widgets/model_turning.h"

void LuaUIRotateModel::OnDragged(const platform::Pointer& pointer) {
  ui::TurnModel(targetTransform, pointer);
}

void LuaUIRotateModel::OnCreated() {
  if (!ui::OpenTouchArea(GetOwner())) LoggerHelper::Error("未找到TouchArea");
}
