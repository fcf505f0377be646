#include "engine/core/entity/client_ids.h"

#include "engine/core/entity/live_entities.h"

// The first round passes over nobody: whoever has taken such an id by hand gets the call, as with every known
// id.
uint32_t ClientIDs::Take(const LiveEntities& entities) {
  do {
    if (++last == End) {
      last = 1;
      hasBegunAnew = true;
    }
  } while (hasBegunAnew && entities.ContainsKey(last));
  return last;
}
