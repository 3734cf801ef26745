// Loads what one screen needs. The screen queues ids, calls doFirstStep(), and then update() once a frame until
// isComplete(). A file that can't be loaded never stops the others:
//
//     if (mAssetLoader->isComplete())
//         mAssetLoader->hasFailed() ? showErrorPopup() : mView->initPostLoading();
#pragma once

#include "framework/assets/AssetManager.h"
#include "platform/BulkLoader.h"

class AssetLoaderBulk : public Object {
public:
    void init() override;
    ~AssetLoaderBulk() override;

    // What is loaded already isn't fetched again, but kept when this loader clears.
    void addTextureToUrlLoader(int imageId); // a picture of its own
    void addAtlasToUrlLoader(int atlasId);
    void addAtlasToUrlLoaderFromChild(int imageId); // the atlas that holds the picture
    void addFontToUrlLoader(int fontId);
    void addAudioToUrlLoader(int soundId);
    void addDataFileToUrlLoader(int dataId, bool isNeeded = true);
    void addParticleDataToUrlLoader(int particleId);
    bool isQueued(AssetKind kind, int id) const { return mWanted.contains({kind, id}); } // or kept
    // Runs when the files are there, the one queued last first; again with the next step as long as it gives true.
    void addFunctionToLoader(std::function<bool()> function);

    // Asks the first step to let go of what earlier screens have loaded: of everything, which is then fetched anew, or
    // of what isn't queued here. Ask for the former before anything is queued.
    bool mClearAllImages = false;
    bool mClearAllImagesExceptThoseInQueue = false;

    void doFirstStep();
    void update(); // the next step: clears, fetches files as far as a frame has time, or runs a function
    bool isComplete() const;
    double mLoadRatio = 0; // how much of the files has come, by size

    // Whether something is missing that a screen can't do without. It has a stand-in, good enough for a message.
    // Without a sound, an effect or what nobody needs yet the game goes on, and a background's stand-in will do.
    bool hasFailed() const { return mHasFailed; }

    void clear(); // forgets what is still to come

    static inline std::string sLastTextureAdded = "NONE"; // for reports of errors

    // While the application is in the background, nothing can become a texture: loaders wait.
    static void setInForeground(bool inForeground) { sAppInBackground = !inForeground; }

protected:
    void onDispose() override { clear(); }

private:
    struct File {
        AssetKind kind;
        int id;
        std::string path;
        bool isNeeded = true;
    };
    struct Work;

    bool isWanted(AssetKind kind, int id);
    void fetch(AssetKind kind, int id, const std::string& path, BulkLoader::Kind as = BulkLoader::Kind::Bytes);
    void takeItem(BulkLoader::Item& item);
    void takePicture(const File& file, Pixels pixels);
    void takeDescription(const File& file, std::string_view description);
    void takeError(const BulkLoader::Item& item, const std::string& reason);
    void takeWork();
    void fail(const File& file, const std::string& reason);

    static inline std::vector<AssetLoaderBulk*> sLoaders; // all that live
    static inline bool sAppInBackground = false;

    Ref<BulkLoader> mFileLoader;
    std::map<std::string, File, std::less<>> mFiles; // by path
    Ref<GpuTexture> mPage;                           // of the atlas or font whose description comes next
    std::deque<Ref<Work>> mWork;
    std::vector<std::function<bool()>> mFunctionsToLoad;
    AssetSet mWanted; // fetched or kept
    bool mUrlLoaderCompleted = true;
    bool mHasFailed = false;
};
