#pragma once

#include <string>

#include "foundation/text/a10001.h"
#include "platform/ui/image.h"
#include "ui/controls/control_hooks.h"
#include "ui/controls/sparsely_rebuilt.h"

// The image of the game's layouts, which may name its sprite and its own material by keys. It can turn gray
// or blurred, and back.
class ImageWrapper : public ui::SparselyRebuilt<platform::Image> {
 public:
  using Image::GetSprite, Image::GetMaterial;
  static platform::Ref<platform::Object> GetSprite(std::string_view key) { return ui::FindAsset(key); }
  static platform::Ref<platform::Object> GetMaterial(std::string_view key) { return ui::FindAsset(key); }

  struct ShaderNames : foundation::Names<ShaderNames> {
    const std::string OUTLINE = Text(571);          // the shader of the outlined material
    const std::string _ShowArea = Text(572);        // its float property
    const std::string _AlphaTex = Text(573);        // the texture property of a split alpha channel
    const std::string IMAGEGREY = Text(574);        // the shader of the gray material
    const std::string _GreyAlpha = Text(575);       // its float property
    const std::string BLUR = Text(576);             // the shader of the blur material
    const std::string _Distance = Text(577);        // its float property
    const std::string _Color = Text(116);           // its colour property
    const std::string FLOW_LIGHT = Text(20220);     // the shader of a light that flows
    const std::string _Power = Text(20221);         // its float properties
    const std::string _SpeedX = Text(20222);        // in images for ten seconds, to the left
    const std::string _SpeedY = Text(20223);        // likewise, down
    const std::string _FlowlightTex = Text(20224);  // its texture of the light
  };

  struct Debugging {
    static Debugging& Instance() { return platform::Singleton<Debugging>(); }

    bool showAllArea = false;  // outlines, in the editor, the images that take hits and name their material
  };

  // 0 is fully gray, 1 is not.
  void SetGray(float value);
  // How far each pixel of the sprite spreads, in such pixels; 0 switches it off. The colour is a factor. With
  // the distance of before nothing changes.
  void SetBlur(float value, platform::Color color);
  // Null stands for its own one. Another one takes over its split alpha channel.
  void SetMaterial(platform::Ref<platform::Material> value);
  // Its own material does not suit the sprite that it has now. Gray, blur and light stay.
  void DropOwnMaterial();
  // Shows the image in the light of that material, whatever else it is given meanwhile. Null ends the light.
  void SetLight(platform::Ref<platform::Material> value);
  // Raises if the style is no such image.
  void SetGameStyle(const platform::Component& styleObject);

  std::string spriteKey;          // empty once the sprite is found
  std::string materialKey;        // likewise
  std::string spriteKeyTemplate;  // makes such a key of the name of a sprite in an atlas
  bool ForIOSVest = false;        // its sprite is that of the client under another name

 protected:
  void FinishCopy(const Component& source) override;
  void OnEnabled() override;

 private:
  // Another material that shows the image while the value is not that of rest.
  struct Effect {
    bool IsOn() const { return value != rest && material; }

    const float rest;
    float value = rest;
    platform::Ref<platform::Material> material{};
  };

  // Gives the material if the effect is on from now on, and null if it is off, has no shader, or has that
  // value already.
  platform::Ref<platform::Material> Switch(Effect& effect, float value, std::string_view shader);
  // What shows without the light.
  platform::Ref<platform::Material> GetUnlit() const { return light ? unlit : GetMaterial(); }
  void SetUnlit(platform::Ref<platform::Material> value);
  void GiveAlphaTexture(platform::Ref<platform::Material> other) const;
  void OutlineOwnMaterial();

  platform::Ref<platform::Material> ownMaterial;
  Effect gray{.rest = 1};
  Effect blur{.rest = 0};
  platform::Ref<platform::Material> light;
  platform::Ref<platform::Material> unlit;  // comes back when the light ends
  platform::OwnedAssets madeMaterials;
};
