#include "platform/files/replacement.h"

#include "platform/files/file_error.h"
#include "platform/files/files.h"

namespace platform {
Replacement::Replacement(std::string_view path) : path(path), draft(ClaimDraft(path)) {}

// The lowest number that nobody is writing to. A name made unique would never be found again after a stop.
File Replacement::ClaimDraft(std::string_view path) {
  for (int number = 1;; ++number) {
    File draft = File::OpenToWrite(fmt::format("{}.{}.draft", path, number), File::Mode::Update);
    if (!draft.TryClaim()) continue;
    if (draft.Size() > 0) draft.Truncate(0);
    return draft;
  }
}

Replacement::~Replacement() {
  try {
    if (draft) Files::Delete(draft->Path());
  } catch (const FileError&) {
    // The draft stays, as after a stop. The failure that matters is the one that brought us here.
  }
}

void Replacement::Write(std::string_view piece) { draft.value().Write(piece); }

void Replacement::Commit() {
  File& file = draft.value();
  file.Sync();  // else a loss of power could keep the rename and lose the bytes
  Files::Rename(file.Path(), path);
  draft.reset();
}
}  // namespace platform
