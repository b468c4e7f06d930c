/*
 * Declares the names of the interface's layers, controls and layout classes, so that headers can
 * use pointers and references to them without their definitions. Code that creates or calls one of
 * them needs its full header; the two protocols stay outside the namespace.
 */
#pragma once

class CallbackNodeProtocol;
class UITagProtocol;

namespace Hollowmere {

class CXmlLoader;
class LayoutElement;
class LayoutNeeds;
class NodeUtil;
class UIXMLMgr;

class CommonClickedNode;
class CommonClipLayer;
class CommonFullScreenFuncLayer;
class CommonLayer;
class CommonMultiLayer;
class CommonNode;
class CommonScene;
class CommonScrollLayer;
class LinearLayoutLayer;

class CLoadingTips;
class CMenuFrame;
class CMenuTTFLabel;
class CProgressTimer;
class CRollLabel;
class CTTFLabel;
class CTTFTextField;
class CTabBtnUnit;
class CTabControlButton;
class CTabControlButton1;
class CTabControlButtonDelegate;
class CTalkLabel;
class CTextField;
class CTextFieldDelegate;
class CheckBoxButton;
class CommandButton;
class CommonGrid;
class CommonPage;
class CommonPageScroll;
class CommonSprite;
class CommonSprite9;
class ImageButton;
class WheelScroll;

} // namespace Hollowmere
