/*
 * Lets headers name these classes without including their definitions.
 */
#pragma once

namespace Hollowmere {
class CMainGameLayer;
class CMenuFrame;
class MainGameScene;
class PurchaseInterface;
class InAppPurchaseInterface;
} // namespace Hollowmere
