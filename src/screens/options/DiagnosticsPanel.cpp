/*
 * Shows chosen values of the profile and the settings over the screens. open() asks the server for
 * a document that lists names by place, read() turns it into text, and a panel is put on the stage
 * only if that text isn't empty. init() then builds the paper, the scrolling page and two buttons.
 * The panel goes away by its X button, after sending, or when its time is up.
 */
#include "screens/options/DiagnosticsPanel.h"

#include "configs/FontConstants.h"
#include "framework/assets/AssetManager.h"
#include "framework/assets/Ids.h"
#include "framework/graphics/KSButton.h"
#include "framework/services/GameServer.h"
#include "framework/settings/ConfigFramework.h"
#include "framework/settings/ConfigIndexManager.h"
#include "framework/settings/Connection.h"
#include "framework/settings/GameSettings.h"
#include "framework/shell/AppManager.h"
#include "framework/shell/SceneManager.h"
#include "framework/stack/ErrorHandler.h"
#include "metagame/profile/ProfileMossbud.h"
#include "scene/Quad.h"
#include "scene/controls/ScrollContainer.h"
#include "screens/components/ControlLabelFactory.h"

namespace {

constexpr double MILLISECONDS = 10'000; // as long as it stays
constexpr double PAPER_ALPHA = 0.9, BUTTON_ALPHA = 0.7;
constexpr double BUTTON_SIZE = 50, BUTTON_GAP = 10;
constexpr double TOP = 50; // beneath the window's middle

Value readSetting(const ClassInfo& settings, std::string_view name)
{
    const Field* field = settings.find(name);
    // An unknown name and a secret field both give null, so read() can't tell them apart and
    // doesn't count either as a find.
    const Value value = field && !field->isSecret() ? field->get(nullptr) : Value();
    // Lists and records are dropped as well; only simple values are shown.
    return value.list() || value.record() ? Value() : value;
}

} // namespace

void DiagnosticsPanel::open()
{
    const std::string address = ConfigIndexManager::getInstance().getCustomUrl(ConfigIndexManager::DEBUG_INFO_KEY);
    if (address.empty() || !KSUtils::hasConnection())
        return;
    const auto show = [](const Value& document) {
        if (std::string text = read(document); !text.empty())
            SceneManager::getInstance().getSceneStage()->addChild(create<DiagnosticsPanel>(std::move(text)));
    };
    // The answer builds the panel by itself and uses nothing of the caller, so it doesn't matter
    // if the credits are closed by then.
    GameServer::getInstance().getConfigType(GameServer::Answer(show), address,
                                            std::string(ConfigIndexManager::DEBUG_INFO_KEY));
}

std::string DiagnosticsPanel::read(const Value& document)
{
    constexpr std::string_view PROFILE = "profile";
    std::string text;
    bool hasAny = false;
    // A document that isn't a record counts as an empty one and gives no text. The same holds for
    // a place whose names aren't a list.
    for (const auto& [place, names] : document.record() ? *document.record() : Value::Record()) {
        const auto settings = ConfigFramework::CONFIG_CLASSES.find(place);
        const bool isProfile = place == PROFILE;
        if (!isProfile && settings == ConfigFramework::CONFIG_CLASSES.end()) {
            text += "'" + place + "' not equal to 'profile' nor is it in ConfigFramework.CONFIG_CLASSES.";
            // Also keeps the code below from using an iterator at the end: past this point a place
            // is the profile or has its class.
            continue;
        }
        for (const Value& name : names.list() ? *names.list() : Value::List()) {
            const Value value =
                isProfile ? profile().getSavedValue(name.text()) : readSetting(*settings->second, name.text());
            // One value that isn't null is enough to show the whole text, null lines and
            // complaints about unknown places included. Without one the result is empty, even if
            // lines were written.
            hasAny = hasAny || !value.isNull();
            text += (isProfile ? "Profile" : place) + " [" + name.text() + "]: '" + value.text() + "'\n";
        }
    }
    return hasAny ? text : "";
}

void DiagnosticsPanel::init()
{
    const double width = GameSettings::sGameWidthScreen, height = GameSettings::sGameHeightScreen;
    const Ref<Quad> paper = addChild(create<Quad>(width, height / 2));
    paper->y = height / 2 + TOP;
    paper->alpha = PAPER_ALPHA;
    const auto page = addChild(create<ScrollContainer>(Layout{.kind = Layout::Column}));
    page->y = paper->y;
    page->setWidth(width);
    // Shorter than the paper by TOP, so that the page ends at the window's edge: with a height of
    // 1000 it begins at 550 and is 450 high. A longer text scrolls.
    page->setHeight(height / 2 - TOP);
    page->addChild(ControlLabelFactory::createPaperLabel(mText, HAlign::Left, width));

    addButton("X", width, &DiagnosticsPanel::close);
    // In a window 800 wide X begins at 750, and this one, with its right edge at 740, at 690.
    addButton("E", width - BUTTON_SIZE - BUTTON_GAP, &DiagnosticsPanel::send);
    AppManager::getInstance().getTimer().setTimeout(Callback<>(this, &DiagnosticsPanel::close), MILLISECONDS);
}

void DiagnosticsPanel::addButton(std::string_view label, double right, void (DiagnosticsPanel::*onPress)())
{
    const auto button = addChild(
        create<KSButton>("", AssetManager::getTextureByID(Ids::IMG_ALWAYS_LOADED_ROUNDED_RECT_ID), std::string(label)));
    button->textField().setFontName(AssetManager::getFontName(FontConstants::FONT_MAIN_ID));
    button->setWidth(BUTTON_SIZE);
    button->setHeight(BUTTON_SIZE);
    // The caller gives the right edge, and x is the left one.
    button->x = right - BUTTON_SIZE;
    button->alpha = BUTTON_ALPHA;
    button->addEventListener(KSButton::TRIGGERED, Listener(this, onPress));
}

void DiagnosticsPanel::send()
{
    ErrorHandler::getInstance().sendEmail("Not an", "- debug info", "", mText);
    close();
}
