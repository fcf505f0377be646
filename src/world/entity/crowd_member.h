#pragma once

#include <memory>

class EntityCreature;

// Whether a creature is one too many: the client shows only so many monsters, and so many other players. Each
// is judged when it comes into the world, and counts as long as it is there and shown. Scripts may decide
// otherwise.
class CrowdMember {
 public:
  explicit CrowdMember(const EntityCreature& creature) : creature(creature) {}

  // Judges the creature as if it came now.
  void Judge();
  // Counts it, if it is shown.
  void Join();
  void Leave() { crowd = nullptr; }
  // For its next life.
  void Forget() { isHiddenPlayer = isHiddenMonster = false; }

  // A player who is one too many isn't shown, nor is what belongs to him.
  bool isHideEntity() const { return isHiddenPlayer; }
  void SetIsHideEntity(bool isHidden);
  // A monster that is one too many gets the default model.
  bool isHideMonster() const { return isHiddenMonster; }
  void SetIsHideMonster(bool isHidden);

 private:
  const EntityCreature& creature;
  bool isHiddenPlayer = false, isHiddenMonster = false;
  std::shared_ptr<const void> crowd;  // counts those who hold it
};
