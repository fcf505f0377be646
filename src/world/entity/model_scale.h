#pragma once

#include <vector>

class EntityCreature;

// How large the model of a creature is: its own scale, times all factors that buffs and scripts have added.
class ModelScale {
 public:
  explicit ModelScale(const EntityCreature& creature) : creature(creature) {}

  // Gives a new model the scale that was set before it came.
  void OnActorLoaded();

  // Sets the creature's own scale. The factors don't count until the next change.
  void Init(float scale);
  // A factor equal to the own scale is passed over.
  void AddFactor(float factor);
  void RemoveFactor(float factor);
  void Update() const;
  // For the next life. The model that is there stays as it is.
  void Reset();

 private:
  const EntityCreature& creature;
  float own = 1;
  std::vector<float> factors;
};
