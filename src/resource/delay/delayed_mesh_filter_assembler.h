#pragma once

#include <string>
#include <utility>
#include <vector>

#include "platform/scene/component.h"
#include "resource/assembly/asset_assembler.h"

// Gives a renderer its mesh once somebody sees its place. The mesh must be loaded by then.
class DelayedMeshFilterAssembler final : public platform::Component {
 public:
  // Does so now, as if somebody saw it.
  void Show() {
    if (!std::exchange(showed, true))
      AssetAssembler::Assemble(GetOwner(), AssetKeys::Instance().MeshFilter, tokens);
  }

  std::vector<std::string> tokens;  // as the assembler of meshes reads them

 private:
  void OnBecameVisible() override { Show(); }

  bool showed = false;
};
