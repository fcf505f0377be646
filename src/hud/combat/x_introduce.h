#pragma once

#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

#include "ui/container/x_container.h"
#include "ui/controls/text_mesh_wrapper.h"

// A banner that tells who comes on stage: two backgrounds slide in, and then its texts show. It closes by
// itself after a while.
class XIntroduce : public XContainer {
 public:
  // The names of its children.
  struct Parts {
    std::vector<std::string> texts;
    std::string corner;  // gets its own lower left corner into that of the screen
  };

  void Stop();
  void FadeOut();  // stops it at once, too

 protected:
  explicit XIntroduce(const Parts& parts) : parts(parts) {}
  // Begins anew, whatever it shows. The layout may have it switched off until then.
  void Introduce(std::initializer_list<std::string_view> contents);

 private:
  struct Background {
    platform::Ref<platform::SceneObject> object;
    platform::Vector3 goal;  // its local position in the layout
  };

  void FindParts();
  static void Slide(const Background& background, float startHeight, const platform::Action<>& onFinished);
  void ShowTexts();

  const Parts& parts;
  std::vector<platform::Ref<TextMeshWrapper>> texts;  // in the order of their contents
  Background left, right;
  uint32_t closeTimer = 0;
};

class XIntroduceBoss final : public XIntroduce {
 public:
  XIntroduceBoss();
  void Play(std::string_view firstName, std::string_view lastName, std::string_view description) {
    Introduce({firstName, lastName, description});
  }
};

class XIntroduceNormal final : public XIntroduce {
 public:
  XIntroduceNormal();
  void Play(std::string_view name, std::string_view description) { Introduce({name, description}); }
};
