#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <string>
#include <vector>

#include "hud/numbers/number_sprites.h"
#include "hud/numbers/x_damage_grid.h"
#include "platform/render/camera.h"
#include "ui/container/x_container.h"
#include "ui/widgets/hide_position.h"
#include "world/player/performace_manager.h"

// Shows the numbers that float over whoever is struck, as `PerformaceManager` hands them out. Its layout
// brings their sprites. Rows and pieces are made when they are first needed, and then take turns.
class XDamageHandler final : public XContainer {
 public:
  struct State {
    platform::Ref<XDamageHandler> instance;              // gets the numbers: the youngest that is whole
    platform::Vector3 HIDE_POSITION = ui::HidePosition;  // where templates wait, and pieces that were freed
  };
  static State& Shared() { return platform::Singleton<State>(); }

  // Nothing shows of who is off the screen, nor while there are too many numbers. The player's own heal is
  // told to the scripts instead.
  void CreateDamageNumber(PerformaceDamageData number);
  // Both end at once what still floats.
  void RemoveDamageGrid(platform::Ref<XDamageGrid> grid) const;
  void RemoveItemFormList(const std::vector<platform::Ref<XDamageItem>>& items) const;

 private:
  template <class T> using Ref = platform::Ref<T>;
  template <class T> using Pool = std::vector<Ref<T>>;
  using SceneObject = platform::SceneObject;

  void OnCreated() override;

  void TellOfHeal(uint64_t amount) const;
  void Show(const PerformaceDamageData& number, uint64_t amount, const platform::Camera& camera);
  void Spell(const PerformaceDamageData& number, uint64_t amount, XDamageGrid& row);
  void AddSprite(Ref<platform::Image> source, XDamageGrid& row);

  void TakeBackEnded();
  XDamageGrid& TakeRow(bool isPlayer);
  Ref<XDamageGrid> MakeRow(bool isPlayer);
  Ref<XDamageItem> MakeItem() const;

  hud::NumberSprites sprites;
  Ref<SceneObject> rowTemplate, itemTemplate;
  std::array<Ref<SceneObject>, 2> layers;  // these hold the rows, of others and of the player
  Ref<SceneObject> holder;                 // of all pieces

  std::array<Pool<XDamageGrid>, 2> idleRows;
  Pool<XDamageItem> idleItems;
  Pool<XDamageGrid> shownRows;
  int rowsMade = 0;
  size_t scatterIndex = 0;
};
