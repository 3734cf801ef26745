// The catalogue of pets: seven families, each of three stages with three levels. The first family hatches from an egg.
#pragma once

#include "base/Singleton.h"
#include "metagame/catalogue/PetFamily.h"

#include <array>
#include <map>

class PetConfig : public Object, public Singleton<PetConfig> {
public:
    // Again when settings have changed that the table is made of: the records stay the same objects.
    void init() override;

    // None for an id that nobody knows.
    Ref<PetFamily> getPetFamily(std::string_view id) const { return find(mFamilies, id); }
    Ref<Pet> getPet(std::string_view id) const { return find(mPets, id); }
    Ref<PetLevel> getPetLevel(std::string_view id) const { return find(mLevels, id); }

    template <class T>
    using ById = std::map<std::string, Ref<T>, std::less<>>;
    const ById<PetFamily>& getPetFamiliesData() const { return mFamilies; }

    static constexpr std::array<std::string_view, 7> SEQ_PET_FAMILIES = {
        "ID_PET_FAMILY_1", "ID_PET_FAMILY_2", "ID_PET_FAMILY_3", "ID_PET_FAMILY_4",
        "ID_PET_FAMILY_5", "ID_PET_FAMILY_6", "ID_PET_FAMILY_7"};
    static bool isPetFamily(std::string_view id);

    static constexpr std::string_view ID_NONE = "ID_NONE";
    static constexpr std::string_view ID_PET_FAMILY_1 = SEQ_PET_FAMILIES[0];
    static constexpr std::string_view ID_PET_FAMILY_2 = SEQ_PET_FAMILIES[1];
    static constexpr std::string_view ID_PET_FAMILY_3 = SEQ_PET_FAMILIES[2];
    static constexpr std::string_view ID_PET_FAMILY_6 = SEQ_PET_FAMILIES[5];
    static constexpr std::string_view ID_PET_FAMILY_7 = SEQ_PET_FAMILIES[6];
    static constexpr std::string_view ID_PET_0 = "ID_PET_0"; // the egg
    static constexpr std::string_view ID_PET_0_LEVEL_1 = "ID_PET_0_LEVEL_1";

    // Pets as they were called before there were families.
    static constexpr std::string_view ID_PET_EGG_OLD = "ID_PET_NONE";
    static constexpr std::string_view ID_PET_1_OLD = "ID_PET_1";
    static constexpr std::string_view ID_PET_2_OLD = "ID_PET_2";

    static constexpr int PET_FAMILY_STATUS_LOCKED = 1;
    static constexpr int PET_FAMILY_STATUS_ACTIVE = 2;
    static constexpr std::string_view PET_UNLOCK_GATE = "PET_UNLOCK_GATE";
    static constexpr std::string_view PET_UNLOCK_PREMIUM = "PET_UNLOCK_PREMIUM";
    static constexpr std::string_view PET_UNLOCK_INVITE_REWARD = "PET_UNLOCK_INVITE_REWARD";

    // What the skeletons tell while they play.
    static inline std::string EVENT_JUMP = "do_jump";
    static inline std::string EVENT_LAND = "do_land";

private:
    template <class T>
    static Ref<T> find(const ById<T>& records, std::string_view id)
    {
        const auto found = records.find(id);
        return found == records.end() ? nullptr : found->second;
    }
    template <class T>
    static Ref<T> findOrAdd(ById<T>& records, const std::string& id)
    {
        Ref<T>& record = records[id];
        if (!record)
            record = create<T>();
        record->mId = id;
        return record;
    }
    Ref<Pet> makeEgg();
    Ref<Pet> makeStage(int family, int stage);
    Ref<PetLevel> makeLevel(int family, int level);

    ById<PetLevel> mLevels;
    ById<Pet> mPets;
    ById<PetFamily> mFamilies;
};
