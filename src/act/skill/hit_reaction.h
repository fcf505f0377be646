#pragma once

class ACTActor;
struct ACTEventBeHitSetting;

// The target of a blow stops and winces, and both fighters freeze for some frames. Whoever struck may be
// gone.
void ReactToHit(ACTActor& struck, ACTActor* striker, const ACTEventBeHitSetting& setting);
