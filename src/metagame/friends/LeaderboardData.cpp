/*
 * Translates leaderboard rows between the server's form and LeaderboardData, bringing older pet
 * ids up to date on the way in.
 */
#include "metagame/friends/LeaderboardData.h"

#include "base/Json.h"
#include "metagame/catalogue/PetConfig.h"
#include "metagame/profile/SaveMigrations.h"

namespace {

constexpr int PRESENT_VERSION = 4;

// A family's first pet; its second one when the first is still the egg.
std::string petOf(const std::string& familyOrPet)
{
    // Ids that name no family pass unchanged. The first family begins with the egg, so its id
    // gives ID_PET_1_1.
    if (!PetConfig::isPetFamily(familyOrPet))
        return familyOrPet;
    const auto family = PetConfig::getInstance().getPetFamily(familyOrPet);
    for (const auto& pet : family->mPets)
        if (pet->mId != PetConfig::ID_PET_0)
            return pet->mId;
    return "ID_NONE";
}

} // namespace

Ref<LeaderboardData> LeaderboardData::fromObj(const std::string& leaderboardId, const Value& row)
{
    std::string pet = "ID_NONE";
    int version = PRESENT_VERSION;
    // Without readable userData the row still counts, with no pet and the present version.
    if (const auto userData = readJson(row["userData"].text()); userData && userData->record()) {
        version = (*userData)["version"].integer();
        pet = (*userData)["petId"].text();
        pet = version == 0 ? SaveMigrations::convertOldPetId(pet) : petOf(pet);
    }
    return create<LeaderboardData>(leaderboardId, row["uid"].text(), row["score"].integer(), pet, version);
}

Value LeaderboardData::getUserData() const { return Value::Record{{"petId", mPetId}, {"version", mVersion}}; }

Value LeaderboardData::toObj() const
{
    // The uid is left out here, although rows that come from the server have one.
    return Value::Record{{"leaderboard", mLeaderboardId}, {"score", mScore}, {"userData", getUserData()}};
}
