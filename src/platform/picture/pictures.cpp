/*
 * Counts picture work by kind, and refuses it while nobody wants pictures.
 */
#include "platform/picture/pictures.h"

#include "platform/core/error.h"

namespace platform {
void Pictures::Count(int PictureWork::*kind) {
  if (!areWanted) throw Error("nobody wants pictures");
  ++(work.*kind);
}
}  // namespace platform
