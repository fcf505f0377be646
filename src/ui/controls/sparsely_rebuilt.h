#pragma once

#include "platform/core/engine_log.h"

namespace ui {
// A graphic of the game, which keeps screens full of them from being rebuilt over and over: it drops all
// requests for layout, and passes on one change of its size until somebody asks for more. Who changes the
// size later and needs new vertices calls `SetDimensionsDirty` before or `SetAllDirty` after it.
template <class Base> class SparselyRebuilt : public Base {
 public:
  // Lets the next change of size through.
  void SetDimensionsDirty() { passesNextResize = true; }
  // Lets every one through while it is on.
  void SetContinuousDimensionDirty(bool on) { passesEveryResize = on; }

  void SetAllDirty() override {
    if (passesAllDirty) Base::SetAllDirty();
  }
  void SetLayoutDirty() override {}

 protected:
  // Takes what the keys of the layout name. It runs at each enabling, and asks for no rebuild.
  virtual void FindKeyedAssets() = 0;

  // That a rectangle is there is no change of its size.
  void OnCreated() override {
    this->GetUiRect();
    passesNextResize = true;
  }

  void OnEnabled() override {
    passesAllDirty = false;
    platform::RunLogged([this] { return this->Describe(); }, [this] { FindKeyedAssets(); });
    passesAllDirty = true;
    Base::OnEnabled();
  }

  void OnResized() override {
    if (passesNextResize || passesEveryResize) Base::OnResized();
    passesNextResize = false;
  }

 private:
  bool passesNextResize = false;
  bool passesEveryResize = false;
  bool passesAllDirty = true;
};
}  // namespace ui
