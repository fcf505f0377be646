#pragma once

class ACTActor;
struct ACTEventStateChange;

// Lets the character's animation move him or not, and shows or hides the skins that the event names.
void ChangeState(ACTActor& actor, const ACTEventStateChange& change);
