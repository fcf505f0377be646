#include "ui/scroll/scroll_page_display_list_item.h"

#include "foundation/log/logger_helper.h"
#include "foundation/text/a10001.h"

namespace {
struct DotNames : foundation::Names<DotNames> {
  const std::string Image_spotlight = Text(20208);
};
}  // namespace

void ScrollPageDisplayListItem::OnCreated() {
  const std::string& path = DotNames::Instance().Image_spotlight;
  spotlightImage = GetChild(path);
  if (!spotlightImage)
    LoggerHelper::Error(foundation::WithoutStack("{0} has no child {1}"), Describe(), path);
  SetSelected(IsSelected());
}

void ScrollPageDisplayListItem::SetSelected(bool value) {
  XListItemBase::SetSelected(value);
  if (spotlightImage) spotlightImage->SetActive(value);
}
