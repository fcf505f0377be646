#include "engine/core/entity/client_ids.h"

#include "engine/core/entity/live_entities.h"

// Only later rounds pass over ids in use. In the first round such an id was chosen by a caller of
// `CreateEntity`, who then gets his entity again, as with every known id.
uint32_t ClientIDs::Take(const LiveEntities& entities) {
  do {
    if (++last == End) {
      last = 1;
      hasBegunAnew = true;
    }
  } while (hasBegunAnew && entities.ContainsKey(last));
  return last;
}
