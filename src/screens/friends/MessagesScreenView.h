// The inbox's list, with a box below it that ticks everything.
#pragma once

#include "screens/dialogs/MBScreenView.h"

class MessagesScreen;

class MessagesScreenView : public MBScreenView {
public:
    explicit MessagesScreenView(KSScreen& screen);

    void initPreLoading(AssetLoaderBulk& loader) override;
    void createMainImg() override;
    void refreshButton(const std::string& buttonId) override;

protected:
    Ref<DisplayObject> makeButton(const std::string& buttonId, const std::string& text) const override;

private:
    void populateMessagesList();
    void onMessageSelected(Event& event);

    MessagesScreen& mInbox;
    Ref<List> mList; // or none
};
