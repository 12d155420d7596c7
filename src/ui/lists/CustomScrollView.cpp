/*
 * Measures a recycled list by its first and last item along the scroll axis. Without a list, or
 * with one that loops or is not laid out, the base class measures; an empty list gives empty
 * bounds.
 */
#include "ui/lists/CustomScrollView.h"

#include "engine/object/ComponentRegistry.h"
#include "engine/ui/UIProgressBar.h"

namespace archery {

REGISTER_COMPONENT(CustomScrollView);

UIBounds CustomScrollView::bounds() {
    if (!targetWrapContent || targetWrapContent->IsLoop || !targetWrapContent->isLaidOut())
        return UIScrollView::bounds();
    const UIBounds items = targetWrapContent->contentBounds();
    if (items.isEmpty()) return items;
    UIBounds content = view();  // as wide as there is room
    const int axis = targetWrapContent->axis();
    content.min[axis] = items.min[axis];
    content.max[axis] = items.max[axis];
    return content;
}

}  // namespace archery
