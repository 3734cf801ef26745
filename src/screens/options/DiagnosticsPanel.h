// For people who help players: what a document of the server names of the save and the settings, as it is here. It lies
// over all screens for a while, and can be sent to the makers.
#pragma once

#include "scene/Container.h"

class DiagnosticsPanel : public Container {
public:
    // Nothing happens without a connection, without that document, or when it names nothing that can be shown.
    static void open();

    // A line for each name. Secrets stay empty, as whatever can't be read; none when there is nothing else.
    static std::string read(const Value& document);

    explicit DiagnosticsPanel(std::string text) : mText(std::move(text)) {}
    void init() override;

private:
    void addButton(std::string_view label, double right, void (DiagnosticsPanel::*onPress)());
    void send();
    void close() { removeFromParent(true); }

    const std::string mText;
};
