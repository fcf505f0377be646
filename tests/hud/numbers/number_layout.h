#pragma once

#include <fmt/format.h>

#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

#include "hud/numbers/x_damage_handler.h"
#include "platform/ui/canvas.h"

namespace hud {
// The layout of the numbers, on a canvas of its own. Each sprite has the name of its key; all are 40 units
// high.
struct NumberLayout {
  using SceneObject = platform::SceneObject;

  NumberLayout() {
    for (const char* set :
         {"direndiaoxue", "baoji", "huixue", "wanjiadiaoxue", "chongwu", "fabao", "huixin"}) {
      for (int digit = 0; digit < 10; ++digit)
        AddSprite(digits, "Number_", fmt::format("{}{}", set, digit), 20);
    }
    for (const char* word : {"baoji", "shanbi", "zhiliao", "gedang", "huixin", "xishou", "wudi", "fabaoicon",
                             "chongwuicon", "fanshang", "baojijian", "chongwujian", "direndiaoxuejian",
                             "fabaojian", "huixinjian", "wanjiadiaoxuejian"})
      AddSprite(words, "ArtWord_", word, 70);
    platform::UiRect::Of(holder).SetPivot({0, 0});
    holder.GetTransform().SetPosition({});
  }

  SceneObject& MakePart(const char* name) const { return *SceneObject::Create(name, panel); }
  static void AddSprite(SceneObject& parent, std::string_view prefix, const std::string& key, int width) {
    platform::Image& image =
        *SceneObject::Create(fmt::format("{}{}", prefix, key), parent)->Add<platform::Image>();
    image.SetSprite(platform::Sprite::FromDescription({.name = key, .width = width, .height = 40}));
  }

  // Of what floats, from left to right.
  std::vector<platform::Ref<platform::Image>> FindShown() const {
    std::vector<platform::Ref<platform::Image>> shown;
    for (const platform::Ref<XImageFloat>& piece : holder.GetAllInChildren<XImageFloat>()) {
      if (piece->isFloat) shown.push_back(piece->GetOwner().Get<platform::Image>());
    }
    std::ranges::sort(shown, {}, [](const platform::Ref<platform::Image>& image) {
      return image->GetUiRect().GetWorldCorners()[0].x;
    });
    return shown;
  }
  std::string Read() const {
    std::string text;
    for (const platform::Ref<platform::Image>& image : FindShown()) text += " " + image->GetSprite()->name;
    return text.empty() ? "nothing" : text.substr(1);
  }

  SceneObject& panel =
      *SceneObject::Create("numbers", SceneObject::Create("canvas")->Add<platform::Canvas>()->GetOwner());
  SceneObject& digits = MakePart("Panel_Number");
  SceneObject& words = MakePart("Panel_Word");
  SceneObject& row = MakePart("Container_Grid");
  SceneObject& holder = MakePart("Container_Item");
  SceneObject& others = MakePart("Container_Under");
  SceneObject& player = MakePart("Container_Top");
};
}  // namespace hud
