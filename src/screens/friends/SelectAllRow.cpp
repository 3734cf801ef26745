/*
 * Makes the controls that go below a list, the box that ticks everything and the buttons beside
 * it, with widths set as minimums, so that a longer text can still widen them.
 */
#include "screens/friends/SelectAllRow.h"

#include "screens/components/ControlButtonFactory.h"
#include "screens/components/ControlCheckboxFactory.h"

namespace {

constexpr double SELECT_ALL_WIDTH = 311, BUTTON_WIDTH = 190;

}

Ref<KSCheckbox> SelectAllRow::createSelectAll(const std::string& id, const std::string& text, bool selected)
{
    const Ref<KSCheckbox> box = ControlCheckboxFactory::createDefaultCheckbox(id, text);
    box->setLimits({.minWidth = SELECT_ALL_WIDTH});
    box->setSelected(selected);
    return box;
}

Ref<KSControlButton> SelectAllRow::createButton(const std::string& id, const std::string& text)
{
    const Ref<KSControlButton> button = ControlButtonFactory::createDefaultButton(id, text);
    button->setLimits({.minWidth = BUTTON_WIDTH});
    return button;
}
