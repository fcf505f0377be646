#pragma once

#include <optional>
#include <string_view>

#include "act/equip/avatar_model_data.h"
#include "ui/models/act_model_component.h"

// Loads and dresses the character that it shows. Only the newest wish counts, also for the clothes of one
// that still loads. What could not be loaded is asked for again only after another character, or a call of
// `ClearModelGameObject`.
class ActorModelComponent final : public ActModelComponent {
 public:
  // Shows the character of that record. If it is there already, it keeps its clothes.
  void LoadModel(int32_t actorID);
  // Shows one of that vocation. `equipInfo` is a text of `ModelEquipTools`, and changes what all of them
  // wear.
  void LoadAvatarModel(int32_t vocation, std::string_view equipInfo, bool packUpWeapon);
  // Shows somebody who wears only what the text names. From 1 on, `vocation` says how he moves; then he has
  // his weapons in his hands `inCity`, and else on his back.
  void LoadNpcModel(int32_t actorID, std::string_view equipInfo, bool inCity, int32_t vocation);
  void ClearModelGameObject() override;

  // For those of a vocation: they stand idle, with their weapons on their backs; they have no wings.
  bool noAction = false;
  bool noWing = false;

 private:
  using Taker = platform::Action<Ref<ACTActor>>;

  void Load(int32_t actorID, const Taker& finish);
  void OnLoaded(const Ref<ACTActor>& actor);
  void PutOn(ACTActor& actor, const AvatarModelData& look, int32_t vocation);

  std::optional<int32_t> id;  // of the record that is shown, still loads, or could not be loaded
  Taker finishLoading;        // what is to be done with the character that still loads
};
