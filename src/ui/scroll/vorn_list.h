#pragma once

#include <cstdint>
#include <vector>

#include "ui/lists/item_run.h"
#include "ui/scroll/vorn_draggable.h"

// Fills a rectangle with copies of a template. It may show them by pages, of which a finger turns one at a
// time, whichever way it went last.
class VornList final : public platform::Component {
 public:
  using ItemAction = platform::Action<platform::Ref<platform::SceneObject>, int32_t>;

  // Has that many new items in place of the old ones, and tells of each with its index. For none it keeps the
  // old ones, and tells once of no object. The page stays.
  void AddList(int32_t num, const ItemAction& onLoaded = {});
  void MovePage(int32_t page);

  platform::Ref<platform::UiRect> contentRoot;  // the parent of the items
  platform::Ref<platform::UiRect> moveRoot;     // moves from page to page, and has the layout group
  bool isHorizon = true;                        // pages lie side by side
  int32_t gap = 0;                              // from one item to the next, if no group tells it
  int32_t numPerPage = 0;                       // 0 is one page for all
  platform::Ref<platform::SceneObject> gridTemplate;
  bool isToggleGroup = false;   // the items' toggles join the group of `contentRoot`
  bool isMovePage = true;       // it has pages
  int32_t TestLoadGridNum = 0;  // so many items are there from the start
  bool isGrid = false;          // each item is a row of a grid

 private:
  void OnFirstFrame() override;

  void MakePages();
  void AddItem(int32_t index, const ItemAction& onLoaded);
  void MeasureGap(platform::SceneObject& item);
  void TurnPage(platform::Vector2 lastMovement);

  platform::Ref<VornDraggable> dragHelper;
  platform::Vector2 posBegin;  // of `moveRoot`, on the first page
  std::vector<platform::Ref<platform::SceneObject>> items;
  ui::ItemRuns runs;
  int32_t currentPage = 0;
  int32_t pageCount = 0;
  bool isGapMeasured = false;
};
