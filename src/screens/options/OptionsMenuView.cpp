/*
 * Picks the look of each option's button: the Facebook login gets one of its own, the others keep
 * the dialog's usual one.
 */
#include "screens/options/OptionsMenuView.h"

#include "screens/components/ControlButtonFactory.h"
#include "screens/options/OptionsMenu.h"

Ref<DisplayObject> OptionsMenuView::makeButton(const std::string& buttonId, const std::string& text) const
{
    if (buttonId == OptionsMenu::BTN_ID_OPTIONS_FACEBOOK_LOGIN)
        return ControlButtonFactory::createFacebookButton(buttonId, text);
    return MBScreenView::makeButton(buttonId, text);
}
