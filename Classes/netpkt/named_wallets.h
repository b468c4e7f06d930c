#pragma once

#include <cstdint>
#include <memory>

namespace Hollowmere {

class QVWallet;

// What packets name, found at the lead hero. A wallet or slot that is not there leaves a line in
// the log.

/** Empty also, without a word, while there is no hero. */
std::shared_ptr<QVWallet> FindWallet(unsigned unit, int wallet);
bool HasSlot(const QVWallet& wallet, uint64_t slot);

} // namespace Hollowmere
