#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "foundation/text/a10001.h"
#include "platform/script/lua_function_ref.h"
#include "ui/atlas/atlas_sprites.h"
#include "ui/image/x_image_flow_light.h"

// Shows a sprite of an atlas in the rectangle of its object. The atlas may have to load first; whoever asks
// for another sprite meanwhile gets that one. Scripts may ask in every frame: only another name, colour or
// gray is another request.
class XIcon : public platform::Component {
 public:
  struct Names : foundation::Names<Names> {
    const std::string m_spResPath = Text(20218);     // the atlas that stands in for one not yet downloaded
    const std::string m_spSpriteName = Text(20219);  // its sprite
  };

  // Takes over the size of the rectangle, in whole units. `Init` does so only once, and so does the first
  // request.
  void Init();
  void Reset();

  // These count from the next sprite on.
  void SetBlur(float amount, platform::Color color);
  void AutoSize(bool on) { autoSize = on; }    // the rectangle gets the size of the sprite
  void FlowLight(bool on) { flowLight = on; }  // a light flows over it, again and again
  // Runs once the next sprite is shown, with its image.
  void SetResetCallBack(platform::LuaFunctionRef callback) { resetCallBack = std::move(callback); }

  // A name that no atlas has changes nothing but `GetSize`.
  void SetSprite(const std::string& name, platform::Color color, bool raycastTarget, float gray, float scale);

  // What has not arrived yet will not show.
  void DropWaiting() { waiting.reset(); }

  // Of the last sprite that was asked for, in pixels and without its clear rim.
  platform::Vector2 GetSize() const { return asked ? asked->size : platform::Vector2(); }
  // Null until the first sprite is shown.
  platform::Ref<ImageWrapper> GetImageWrapper() const { return image; }

 protected:
  struct Look {
    bool IsLike(const Look& other) const { return color == other.color && gray == other.gray; }

    platform::Color color = platform::Color::White;
    bool raycastTarget = false;
    float gray = 1;
    float scale = 1;
  };

  // Several names are an animation, whose first one is shown at once.
  void Show(std::span<const std::string> names, const Look& look);
  // The next request shows its sprite anew, even if that is there already.
  void ForgetShown() { shown.names.clear(); }

  // The first sprite is shown. `area` is where those after it lie.
  virtual void Animate(const std::vector<std::string>& /*names*/, const ui::FrameArea& /*area*/) {}

  void OnDestroyed() override;
  void FinishCopy(const Component& source) override;

 private:
  struct Request {
    std::vector<std::string> names;
    Look look;
    const GameAtlasUtils::SpriteParams* params = nullptr;  // of the first one
  };

  void ShowWaiting();
  bool HasAtlas(const std::string& atlas) const;
  void LoadAtlas(const std::string& path);
  void TakeAtlas(const std::string& path, platform::Ref<platform::SceneObject> atlas);
  void DoResetSprite();
  ui::FrameArea FitArea() const;
  void SetLight();

  platform::Vector2 size;
  bool isSized = false;
  float blur = 0;
  platform::Color blurColor = platform::Color::White;
  bool autoSize = false;
  bool flowLight = false;
  platform::LuaFunctionRef resetCallBack;

  const GameAtlasUtils::SpriteParams* asked = nullptr;
  Request shown;
  std::string shownAtlas;             // the path of the atlas that hangs here
  platform::Ref<ImageWrapper> image;  // of that
  platform::Ref<XImageFlowLight> light;
  std::optional<Request> waiting;  // for the table, or for its atlas
  std::string waitingAtlas;
  std::vector<std::string> loading;  // atlases that are on their way. One that could not be had stays here
};
