/*
 * Adds two centred labels to a panel, first the score and then the best one, and afterwards
 * changes only their texts.
 */
#include "screens/level/PrePostScoreComponent.h"

#include "screens/components/ControlLabelFactory.h"

PrePostScoreComponent::PrePostScoreComponent(LayoutGroup& panel, double width, const std::string& score,
                                             const std::string& highscore)
{
    // The padding is taken off here, so the caller passes the width of the whole panel.
    const double room = width - LAYOUT.padding.across();
    mScoreLabel =
        panel.addChild(ControlLabelFactory::createHeaderLabel(score, HAlign::Center, room, ControlLabelFactory::WHITE));
    mHighScoreLabel =
        panel.addChild(ControlLabelFactory::createDefaultLabel(highscore, HAlign::Center, room, HIGHSCORE_COLOR));
}

void PrePostScoreComponent::updateText(const std::string& score, const std::string& highscore)
{
    mScoreLabel->setText(score);
    mHighScoreLabel->setText(highscore);
}
