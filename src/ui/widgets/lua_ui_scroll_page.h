#pragma once

#include "ui/scroll/x_scroll_page.h"
#include "ui/widgets/control_widget.h"

// The widget of pages that one turns. What scripts can do with it stands in register_pages.cpp.
class LuaUIScrollPage final
    : public ui::ControlWidget<XScrollPage, ui::Heard<&XScrollPage::onCurrentPageChanged, 20193>,
                               ui::Heard<&XScrollPage::onRequestPrePage, 20194>,
                               ui::Heard<&XScrollPage::onRequestNextPage, 20195>> {};
