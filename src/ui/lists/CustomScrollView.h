#pragma once

// A scroll view that knows the whole length of its recycled list and not only the rows that exist, so that its scroll
// bar covers the whole list.

#include "ui/lists/CustomUIWrapContent.h"

namespace archery {

class CustomScrollView : public UIScrollView {
public:
    Ref<CustomUIWrapContent> targetWrapContent;
    FIELDS_DERIVED(CustomScrollView, UIScrollView, targetWrapContent)

    UIBounds bounds() override;
};

}  // namespace archery
