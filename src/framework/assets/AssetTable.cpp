/*
 * Turns each ASSET line of AssetTable.inc into a row; the array is static, so the span stays valid
 * after the call.
 */
#include "framework/assets/AssetTable.h"

std::span<const AssetRow> assetTable()
{
    static constexpr AssetRow ROWS[] = {
#define ASSET(kind, id, constant, path, atlas) {AssetKind::kind, id, #constant, path, atlas},
#include "AssetTable.inc"
#undef ASSET
    };
    return ROWS;
}
