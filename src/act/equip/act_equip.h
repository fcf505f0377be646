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

// What somebody wears in one place.
struct EquipChoice {
  // Six hexadecimal digits each, for what is painted in pure red, green and blue. An empty one leaves that to
  // the material.
  struct Tints {
    std::string r, g, b;
  };

  int32_t equipID = 0;     // of its record; 0 is nothing
  int32_t particleID = 0;  // one of the sets of particles in that record; 0 is none
  int32_t flowID = 0;      // one of its flows; 0 is none
  bool isNormalQuality = true;
  Tints tints = {};
};

// The base of all that a character wears. It makes of a record what one sees. The choice may change in any
// hurry: the newest one wins, and what it overtakes is given back.
class ACTEquip : public platform::Object {
 public:
  using Record = std::shared_ptr<const ACTDataEquipment>;

  // How a part differs from the others before anything is loaded.
  struct Kind {
    std::string_view name;
    std::array<ACTEquipmentType, 2> types;  // a piece of another one is worn all the same, but logged
    bool hasParticles = true;
    bool hasFlow = true;
    AssetSlot::Loads loads = AssetSlot::Loads::OneAtATime;
    std::string_view noPaths = "ACTDataEquipment Data error:";
  };

  // Takes off what is worn, and puts this on once it is loaded. The default piece stands for an unknown one.
  // If only particles and colours differ, the piece itself stays.
  void PutOn(EquipChoice next);
  void TakeOff();
  void TakeOff(int32_t equipID);  // only that one

  // Another one on the same piece. The first two also give it normal quality.
  void ChangeParticle(int32_t particleID);
  void ChangeFlow(int32_t flowID);
  void ChangeQuality(bool isNormalQuality);

  // Of what is worn, or still being loaded. The record is null if that is nothing.
  const Record& GetRecord() const { return record; }
  const EquipChoice& GetChoice() const { return choice; }

  // A hidden part is on a layer that no camera sees. It holds for all that is put on later, too.
  void Show(bool isShow);
  bool IsShown() const { return isShown; }
  void SetFlowAllowed(bool isSo) { flow.SetAllowed(isSo); }
  // Puts what it has made on the layer where that belongs, after somebody has changed those of the model.
  virtual void RefreshLayer();

  // Its creature hears no more of it.
  void ForgetOwner() { onLoadEquipFinished = onLoadParticleFinished = onLoadFlowFinished = {}; }
  // For the next creature. Only what is worn stays.
  virtual void Reset();

  int32_t defaultEquipID = 0;
  // Each time the piece, its particles or its flow are in place.
  platform::Action<> onLoadEquipFinished, onLoadParticleFinished, onLoadFlowFinished;

 protected:
  using SceneObject = platform::SceneObject;
  using Paths = AssetSlot::Paths;
  using Objects = AssetSlot::Objects;
  template <class T> using Ref = platform::Ref<T>;

  // `kind` must outlast it.
  ACTEquip(ACTActor& actor, const Kind& kind);

  // The other path, if it is wanted and there.
  static std::string_view Choose(std::string_view path, bool wantsOther, std::string_view other) {
    return wantsOther && !other.empty() ? other : path;
  }
  // The assets of a piece, or none if its record lacks one that it needs.
  virtual Paths GetPaths(const ACTDataEquipment& data, const EquipChoice& wish) const = 0;
  // Puts on what has come: one object for each path, and null for one that could not be had. False if nothing
  // is worn now; unless that is meant, it is logged.
  virtual bool Wear(const Paths& paths, const Objects& assets) = 0;
  // Destroys and forgets all that `Wear` has made. There may be nothing.
  virtual void Strip() = 0;

  // The same for a set of particles. It comes after the piece.
  virtual Paths GetParticlePaths(const ACTDataEquipParticle& set) const = 0;
  virtual void WearParticles(const ACTDataEquipParticle& set, const Objects& assets) = 0;
  const std::vector<Ref<SceneObject>>& GetParticleObjects() const { return particleObjects; }

  // The flow comes last. Whoever has it in place calls `OnFlowWorn`.
  virtual void WearFlow(const ACTDataEquipFlow& data) = 0;
  virtual void StripFlow() { flow.End(); }
  void OnFlowWorn() { Tell(onLoadFlowFinished); }

  // Other colours on what is worn.
  virtual void Paint(const EquipChoice::Tints& /*tints*/) {}

  // A new object of a template, as a part of that one: on its layer, and without effects where nobody may see
  // them. Null, after a line in the log, if the asset is no template.
  Ref<SceneObject> Hang(const Ref<platform::Object>& asset, std::string_view path, SceneObject& on) const;
  // The same for one that goes with the set of particles.
  void HangParticles(const Ref<platform::Object>& asset, std::string_view path, SceneObject& on);
  bool MayShowFx() const;
  // On the layer of another part of the model, or on the hidden one.
  void SetLayerLike(SceneObject& object, const SceneObject& part) const;

  // Null if the model has none. Whoever looks for that mistake can have it logged, with its purpose.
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
  bool isWorn = false;  // the piece itself is there
  int takeOffs = 0;     // so far
  bool isShown = true;
  ACTAssetSlot piece, particles;
  std::vector<Ref<SceneObject>> particleObjects;
};
