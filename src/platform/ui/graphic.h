#pragma once

#include <utility>
#include <vector>

#include "platform/math/color.h"
#include "platform/render/material.h"
#include "platform/render/mesh.h"
#include "platform/ui/ui_rect.h"

namespace platform {
class Canvas;
class Selectable;
struct StateLook;

// The base of all that a canvas draws in the rectangle of an object. A change asks for a rebuild of what it
// touches, and the next canvas cycle makes one, however often it was asked.
class Graphic : public Component {
 public:
  struct Rebuilds {
    int layout = 0;
    int vertices = 0;
    int material = 0;

    bool operator==(const Rebuilds&) const = default;
  };

  ~Graphic() override;

  // The object gets one if it has none.
  UiRect& GetUiRect() const { return UiRect::Of(GetOwner()); }

  Color GetColor() const { return color; }
  void SetColor(Color value) { ChangeLook(color, value); }

  // Null is the toolkit's default.
  Ref<Material> GetMaterial() const { return material; }
  void SetMaterial(Ref<Material> value);

  // The graphic hears these only while it runs; when it begins to, it asks for everything.
  virtual void SetAllDirty();
  virtual void SetLayoutDirty();
  virtual void SetVerticesDirty() { Ask(asked.vertices); }
  virtual void SetMaterialDirty() { Ask(asked.material); }

  // What it looks like now, in the plane of its rectangle: its own shape, as the components beside it change
  // that, tinted by the controls that show their state by it. Only pictures ask.
  Geometry GetShape() const;
  // The texture on that shape. Null for a plain colour.
  virtual Ref<Texture> GetTexture() const { return nullptr; }
  // Nothing of the graphic shows until somebody asks for its vertices again.
  void Clear() {
    isCleared = true;
    asked.vertices = 0;
  }

  // True if the graphic runs, and so does a canvas on its object or above.
  bool IsDrawn() const;
  const Rebuilds& GetRebuilds() const { return rebuilds; }

  bool takesHits = true;

 protected:
  Graphic() = default;

  virtual Geometry MakeShape() const { return {}; }
  // What all controls together make of it.
  StateLook GetStateLook() const;

  // A class that overrides these calls them, too.
  void OnEnabled() override;
  void OnDisabled() override;
  void OnParentChanged() override { OnCanvasChanged(); }
  void OnResized() override { SetVerticesDirty(); }
  void OnCanvasChanged() override;

  // For setters: of what only shows, and of what also bears on the preferred size.
  template <class T> void ChangeLook(T& field, T value) {
    if (std::exchange(field, value) != value) SetVerticesDirty();
  }
  template <class T> void ChangeShape(T& field, T value) {
    if (std::exchange(field, value) != value) SetShapeDirty();
  }
  void SetShapeDirty();

 private:
  friend class CanvasCycle;
  friend class Selectable;

  void AddControl(Selectable& control);
  void JoinCanvas();
  void Ask(int& kind);
  void Rebuild();

  Ref<Canvas> canvas;  // which lists it
  Color color = Color::White;
  Ref<Material> material;
  std::vector<Ref<Selectable>> controls;  // that may show something by it, without the one on its object
  Rebuilds asked;                         // 0 or 1 of each; with any of them it waits in the cycle's list
  Rebuilds rebuilds;
  bool isCleared = false;
};
}  // namespace platform
