#pragma once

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

  void SetLayoutDirty() override {}

 protected:
  // To get a rectangle is no change of size.
  void OnCreated() override {
    this->GetUiRect();
    passesNextResize = true;
  }

  void OnResized() override {
    if (passesNextResize || passesEveryResize) Base::OnResized();
    passesNextResize = false;
  }

 private:
  bool passesNextResize = false;
  bool passesEveryResize = false;
};
}  // namespace ui
