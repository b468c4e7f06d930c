#pragma once

#include <cstdint>
#include <memory>

namespace Hollowmere {

class QVWallet;

// Finds wallets and goods of the lead hero that packets name. If one does not exist, this is
// logged.

/** Also empty, but not logged, while there is no hero. */
std::shared_ptr<QVWallet> FindWallet(unsigned unit, int wallet);
bool HasSlot(const QVWallet& wallet, uint64_t slot);

} // namespace Hollowmere
