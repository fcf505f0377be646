#pragma once

class ACTActor;

// What the steps of a character leave: a sound and an effect, by the ground under its feet.
class ACTFootStep {
 public:
  explicit ACTFootStep(ACTActor& actor) : actor(actor) {}

  // An animation has put a foot down.
  void OnFootEvent();

  bool canUse = false;  // a creature that leaves steps turns this on

 private:
  void PlaySfx(int fxID);

  ACTActor& actor;
};
