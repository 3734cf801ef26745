#pragma once

#include "Picture.h"

#include <pugixml.hpp>

#include <map>
#include <string>
#include <vector>

struct Box {
    double x = 0, y = 0, width = 0, height = 0;
};

// An SVG file. Its large pictures are drawn in pieces, because a blur costs as much as the whole canvas that it is
// drawn on: every element with an effect gets a small canvas of its own.
class Drawing {
public:
    explicit Drawing(const std::filesystem::path& file);

    // The visible part of the drawing's plane, in design units.
    const Box& frame() const { return mFrame; }
    Picture render(double scale) const;

    // The ids of the top-level groups, in drawing order.
    std::vector<std::string> parts() const;
    // One of these groups alone, whole even where it leaves the frame. `box` tells where the picture lies in the
    // drawing.
    Picture renderPart(const std::string& id, double scale, Box& box) const;

private:
    struct Piece {
        std::string content;
        bool hasEffects;
    };

    std::string content(const std::vector<pugi::xml_node>& elements,
                        const std::vector<pugi::xml_node>& ancestors) const;
    void collectReferences(pugi::xml_node element, std::vector<pugi::xml_node>& found) const;
    bool needsCanvas(pugi::xml_node element) const;
    void cut(pugi::xml_node parent, std::vector<pugi::xml_node>& ancestors, std::vector<Piece>& pieces) const;

    // Lays the content over what is on the picture already; the box fills the picture.
    void paint(const std::string& content, const Box& box, double scale, Picture& picture) const;
    Picture draw(const std::string& content, const Box& box, double scale) const;
    Box measure(const std::string& content, const Box& within) const;

    std::string mName;
    pugi::xml_document mDocument;
    pugi::xml_node mRoot;
    std::string mRootAttributes; // all but the frame
    Box mFrame;
    bool mIsDrawnWhole = true;
    std::map<std::string, pugi::xml_node, std::less<>> mIds;
};
