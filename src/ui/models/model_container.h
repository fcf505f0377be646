#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

#include "act/actor/act_actor.h"
#include "ui/container/x_container.h"
#include "ui/controls/sort_ordered_render_agent.h"
#include "ui/models/model_drag_component.h"

namespace ui {
// The base of those parts of a panel that show a model. The model hangs below its part, lies over all that
// comes earlier in the tree and under what comes later, and turns with a finger.
class ModelContainer : public XContainer {
 public:
  using Vector3 = platform::Vector3;
  template <class T> using Ref = platform::Ref<T>;

  // Null until the part is first active, and where nobody may turn the model.
  Ref<ModelDragComponent> GetDragComponent() const { return drag; }
  virtual void SetDragable(bool state);

  // Take the part with its model out of view, and back to where it was when it was made. Before it is first
  // active neither does anything.
  void Hide();
  void Show();
  // The effects that lie on the model itself, and all that throws particles, marked as an effect or not. What
  // is hidden here stays so on whatever a character puts on later.
  void HideFx() { SetFxShown(false); }
  void ShowFx() { SetFxShown(true); }
  void HideParticle() { SetParticlesShown(false); }
  void ShowParticle() { SetParticlesShown(true); }

  // Plays an effect, which lies so far from the model in the world.
  void PlayFx(std::string_view path, Vector3 relativePos, float duration) const;

  // Lets go of a character that the part has only borrowed. It moves by itself again, on its own layer.
  void GiveBack(ACTActor& actor);

 protected:
  // How scripts want the model to stand.
  struct Setting {
    Vector3 position;
    Vector3 euler{0, 180, 0};  // towards the player
    float scale = 1;
  };
  // As it is, or for a character: `scale` 1 is as high as the part, and it stands in the middle of its width.
  static platform::Placement PlaceFreely(const Setting& setting);
  platform::Placement PlaceCharacter(const Setting& setting, const platform::SceneObject& character) const;

  // What differs from one kind of part to the next.
  struct Rules {
    Vector3 hiddenPlace{-1000, -1000, 0};
    int32_t fxOrder = 1;      // of `PlayFx`, above the number of the model
    bool keepsAgent = false;  // a model that has a `SortOrderedRenderAgent` keeps that
  };
  explicit ModelContainer(const Rules& rules) : rules(rules) {}

  void OnCreated() override;
  void NoteHome();

  const Ref<platform::SceneObject>& GetModel() const { return model; }
  // Shows that model, which no longer moves by itself, and forgets the one before. What a character puts on
  // from now on shows, too.
  void Present(platform::SceneObject& newModel, const platform::Placement& placement);
  // Switches the model off and on, for what has to begin anew below the part.
  void Restart() const;
  // Destroys the model, and answers no request from before.
  void Clear();

  // A callback for whoever loads a model: `take` gets it, or null. What comes for an earlier request, or for
  // a part that is gone, is destroyed. `Loaded` is a `SceneObject` or a component.
  template <class Loaded, class Take> platform::Action<Ref<Loaded>> Await(Take take) {
    const auto answer = [container = Ref(*this), request = ++latestRequest, take](Ref<Loaded> loaded) {
      if (container && container->latestRequest == request) return take(loaded);
      if (loaded) platform::Destroy(Ref(ObjectOf(*loaded)));
    };
    return platform::Action<Ref<Loaded>>::Unowned(answer);
  }

 private:
  static platform::SceneObject& ObjectOf(platform::SceneObject& object) { return object; }
  static platform::SceneObject& ObjectOf(platform::Component& component) { return component.GetOwner(); }

  void Forget();
  void SetFxShown(bool isSo);
  void SetParticlesShown(bool isSo);
  void ListenTo(ACTEquipController& pieces);
  void OnPieceWorn();

  const Rules rules;
  std::optional<Vector3> home;
  Ref<ModelDragComponent> drag;
  Ref<platform::SceneObject> model;
  Ref<SortOrderedRenderAgent> agent;  // of the model
  bool showsFx = true, showsParticles = true;
  uint32_t latestRequest = 0;
};
}  // namespace ui
