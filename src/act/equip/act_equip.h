#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "act/equip/equip_flow.h"
#include "act/system/act_asset_slot.h"
#include "platform/render/material.h"
#include "platform/scene/scene_object.h"
#include "proto/actdata/equipment.h"

class ACTActor;

// What a character wears in one part, such as the cloth or the weapon.
struct EquipChoice {
  // Colours of six hexadecimal digits, which replace pure red, green and blue in the texture. An empty one
  // leaves the colour to the material.
  struct Tints {
    std::string r, g, b;
  };

  int32_t equipID = 0;     // of the `ACTDataEquipment`; 0 is nothing
  int32_t particleID = 0;  // of a set of particles in that record; 0 is none
  int32_t flowID = 0;      // of a flow in that record, which is light that moves over the piece; 0 is none
  bool isNormalQuality = true;
  Tints tints = {};
};

// The base of the parts of a character that wear something. A part loads and shows the piece that its choice
// names. The choice may change while a piece loads: then the newest one wins, and the others are released.
class ACTEquip : public platform::Object {
 public:
  using Record = std::shared_ptr<const ACTDataEquipment>;

  // What sets a part apart from the others.
  struct Kind {
    std::string_view name;
    std::array<ACTEquipmentType, 2> types;  // a piece of another type is logged, but worn
    bool hasParticles = true;
    bool hasFlow = true;
    AssetSlot::Loads loads = AssetSlot::Loads::OneAtATime;
    std::string_view noPaths = "ACTDataEquipment Data error:";
  };

  // Takes off what is worn, and puts the new choice on once it is loaded. `defaultEquipID` takes the place of
  // an unknown piece. If only particles and colours differ, the piece itself stays.
  void PutOn(EquipChoice next);
  void TakeOff();
  void TakeOff(int32_t equipID);  // only if that piece is worn

  // Change one thing of the same piece. The first two also set normal quality.
  void ChangeParticle(int32_t particleID);
  void ChangeFlow(int32_t flowID);
  void ChangeQuality(bool isNormalQuality);

  // What is worn, or still being loaded. Without anything the record is null.
  const Record& GetRecord() const { return record; }
  const EquipChoice& GetChoice() const { return choice; }

  // A hidden part lies on a layer that no camera sees. This also holds for all that is put on later.
  void Show(bool isShow);
  bool IsShown() const { return isShown; }
  void SetFlowAllowed(bool isSo) { flow.SetAllowed(isSo); }
  // Puts the piece on the right layer again, after somebody has changed the layers of the model.
  virtual void RefreshLayer();

  // Drops the three callbacks, since the creature that set them gives up the model.
  void ForgetOwner() { onLoadEquipFinished = onLoadParticleFinished = onLoadFlowFinished = {}; }
  // For the next creature. The piece stays on.
  virtual void Reset();

  int32_t defaultEquipID = 0;
  // Run each time the piece, its particles or its flow are in place.
  platform::Action<> onLoadEquipFinished, onLoadParticleFinished, onLoadFlowFinished;

 protected:
  using SceneObject = platform::SceneObject;
  using Paths = AssetSlot::Paths;
  using Objects = AssetSlot::Objects;
  template <class T> using Ref = platform::Ref<T>;

  // `kind` must outlast the part.
  ACTEquip(ACTActor& actor, const Kind& kind);

  // Gives `other` if it is wanted and not empty, else `path`.
  static std::string_view Choose(std::string_view path, bool wantsOther, std::string_view other) {
    return wantsOther && !other.empty() ? other : path;
  }
  // The assets of a piece. Empty if the record lacks one of them.
  virtual Paths GetPaths(const ACTDataEquipment& data, const EquipChoice& wish) const = 0;
  // Puts the piece on. `assets` has one entry for each path, which is null for an asset that could not be
  // loaded. False if nothing is worn now. Unless that is intended, it is logged.
  virtual bool Wear(const Paths& paths, const Objects& assets) = 0;
  // Destroys all that `Wear` has made, if there is anything.
  virtual void Strip() = 0;

  // The same for a set of particles, which is loaded after the piece.
  virtual Paths GetParticlePaths(const ACTDataEquipParticle& set) const = 0;
  virtual void WearParticles(const ACTDataEquipParticle& set, const Objects& assets) = 0;
  const std::vector<Ref<SceneObject>>& GetParticleObjects() const { return particleObjects; }

  // Shows the flow, which is loaded last. `WearFlow` must call `OnFlowWorn` once it is in place.
  virtual void WearFlow(const ACTDataEquipFlow& data) = 0;
  virtual void StripFlow() { flow.End(); }
  void OnFlowWorn() { Tell(onLoadFlowFinished); }

  // Changes the colours of what is worn.
  virtual void Paint(const EquipChoice::Tints& /*tints*/) {}

  // Makes an object of a template as a child of `on`: on the same layer, and with its effects hidden if they
  // may not show. Null, after a line in the log, if the asset is no template.
  Ref<SceneObject> Hang(const Ref<platform::Object>& asset, std::string_view path, SceneObject& on) const;
  // The same for an object that ends with the set of particles.
  void HangParticles(const Ref<platform::Object>& asset, std::string_view path, SceneObject& on);
  bool MayShowFx() const;
  // Puts `object` on the layer of `part` or, if this is hidden, on the one that no camera sees.
  void SetLayerLike(SceneObject& object, const SceneObject& part) const;

  // Null if the model lacks the bone. With `ACTLogger::EquipLogFlag` that is logged, with the purpose.
  Ref<platform::Transform> FindBone(std::string_view bone, std::string_view purpose) const;
  void LogMissing(std::string_view asset, std::string_view path) const;

  ACTActor& actor;
  EquipFlow flow;

 private:
  Record FindRecord(int32_t equipID) const;
  void Replace(const Record& next, const EquipChoice& wish);
  void PutOnParticle(int32_t particleID);
  void PutOnFlow();

  bool Fit(const Paths& paths, const Objects& assets);
  void OnWorn();
  void Tell(const platform::Action<>& callback) const;
  bool FitParticles(const Paths& paths, const Objects& assets);
  void OnParticlesWorn() { Tell(onLoadParticleFinished); }
  void StripParticles();

  const Kind& kind;
  Record record;
  EquipChoice choice;
  bool isWorn = false;  // the piece has been loaded and put on
  int takeOffs = 0;     // how often something was taken off
  bool isShown = true;
  ACTAssetSlot piece, particles;
  std::vector<Ref<SceneObject>> particleObjects;
};
