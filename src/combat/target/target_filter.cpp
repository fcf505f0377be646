#include "combat/target/target_filter.h"

#include "platform/core/not_built.h"

using platform::NotBuilt;

void TargetFilter::GetCreaturesByTargetType(Ids&, const EntityCreature&, const Ids&, const Numbers&,
                                            uint32_t) {
  throw NotBuilt("TargetFilter.GetCreaturesByTargetType");
}
void TargetFilter::GetCanSearchCreaturesByTargetType(Ids&, const EntityCreature&, const Ids&, const Numbers&,
                                                     uint32_t) {
  throw NotBuilt("TargetFilter.GetCanSearchCreaturesByTargetType");
}
void TargetFilter::FilterTarget(Ids&, const EntityCreature&, const Ids&, const Numbers&,
                                const platform::OrderedMap<int32_t, Numbers>&, int32_t) {
  throw NotBuilt("TargetFilter.FilterTarget");
}
