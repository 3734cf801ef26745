// Shows a picture that is at hand or comes from an address. Copies share the picture and its one download.
#pragma once

#include "scene/Image.h"
#include "scene/controls/Control.h"

// Fetches pictures. The answer comes on a later frame, once: none when there is no such picture.
class PictureSource {
public:
    virtual ~PictureSource() = default;
    virtual void load(const std::string& address, Callback<const Ref<Texture>&> arrived) = 0;
};

class ImageLoader : public Control {
public:
    static constexpr auto COMPLETE = "complete"; // the address's picture is there
    static constexpr auto FAILED = "ioError";    // there is none; the control stays empty

    explicit ImageLoader(Ref<Texture> texture = nullptr);
    ImageLoader(Ref<PictureSource> source, std::string address); // loads when it is laid out first

    void init() override;
    void load();           // now rather than then
    bool isLoaded() const; // an address's picture has come
    const Ref<Texture>& texture() const;
    Ref<ImageLoader> clone() const;

    // Fits the picture into the size, else stretches it. With one side set the other follows.
    void setKeepAspect(bool keep);
    void setColor(std::uint32_t color) { mImage->color = color; }

protected:
    struct Picture;
    explicit ImageLoader(Ref<Picture> picture);
    const Ref<Picture>& picture() const { return mPicture; }

    Point measure() override;
    void arrange() override;

private:
    void onArrived(Event& event);

    Ref<Picture> mPicture;
    Ref<Image> mImage = create<Image>(nullptr);
    bool mKeepAspect = true;
};
