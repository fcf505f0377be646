#pragma once

#include "ui/scroll/x_scroll_view.h"
#include "ui/widgets/control_widget.h"

// The widget of a scroll view. What scripts can do with it stands in register_scrolling.cpp.
class LuaUIScrollView final
    : public ui::ControlWidget<XScrollView,
                               ui::Heard<&XScrollRect::onRequestNext, 20196, &XScrollView::GetScrollRect>,
                               ui::Heard<&XScrollRect::onReRequest, 20197, &XScrollView::GetScrollRect>,
                               ui::Heard<&XScrollRect::onMoveEnd, 20198, &XScrollView::GetScrollRect>,
                               ui::Heard<&XScrollRect::onClick, 20199, &XScrollView::GetScrollRect>> {};
