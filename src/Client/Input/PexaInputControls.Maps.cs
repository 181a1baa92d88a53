/*
 * Gives each input action a typed property, so that callers write controls.Movement.Jump instead
 * of searching by text. The constructor of PexaInputControls finds the maps and passes one to each
 * class here, which looks up its actions once while it is being built. Afterwards the properties
 * return the same action objects, which other systems poll or connect. The text in each lookup has
 * to match an action name in the JSON file, so an action is renamed in both places, along with its
 * listener method.
 */
using Engine.Input;

namespace Pexa.Client.Input;

// One class for each action map of content/input/DefaultPexaControls.json, and one interface for its listeners.
public sealed partial class PexaInputControls
{
    /// <summary>
    /// Property initializers run before the base constructor, so they read the constructor's
    /// parameter and not anything inherited from InputMapActions. The other classes of this kind
    /// depend on the same order.
    /// </summary>
    public sealed class MovementActions(InputActionMap map) : InputMapActions<IMovementActions>(map)
    {
        /// <summary>
        /// Polled as a Value for the direction of the command, whereas Jump, Sprint and Slide are
        /// polled with IsPressed.
        /// </summary>
        public InputAction Move { get; } = map["Move"];
        /// <summary>
        /// InitializePexaInputControlsSystem makes this action the XYAxis of the camera's input
        /// provider. The action of the same name in MobileActions is a separate object from another
        /// map.
        /// </summary>
        public InputAction FreeLook { get; } = map["FreeLook"];
        public InputAction Jump { get; } = map["Jump"];
        public InputAction Sprint { get; } = map["Sprint"];
        public InputAction Crouch { get; } = map["Crouch"];
        public InputAction Slide { get; } = map["Slide"];
        public InputAction Walk { get; } = map["Walk"];
    }

    /// <summary>
    /// The methods have no default bodies, so a listener must implement them all, and a method
    /// added here breaks the build of each implementing class until it follows. The same holds for
    /// the other listener interfaces.
    /// </summary>
    public interface IMovementActions
    {
        void OnMove(InputActionContext context);
        void OnFreeLook(InputActionContext context);
        void OnJump(InputActionContext context);
        void OnSprint(InputActionContext context);
        void OnCrouch(InputActionContext context);
        void OnSlide(InputActionContext context);
        void OnWalk(InputActionContext context);
    }

    /// <summary>
    /// DropPickUp is the action that ReadPlayerInputSystem sends, as the Drop button. The other
    /// actions of this map don't enter the command there.
    /// </summary>
    public sealed class InventoryActions(InputActionMap map) : InputMapActions<IInventoryActions>(map)
    {
        public InputAction Interact { get; } = map["Interact"];
        public InputAction DropPickUp { get; } = map["DropPickUp"];
        /// <summary>
        /// Each slot has an action of its own, so code that works with a slot number has to choose
        /// the property itself. The names count from 1.
        /// </summary>
        public InputAction InventorySlot1 { get; } = map["InventorySlot1"];
        public InputAction InventorySlot2 { get; } = map["InventorySlot2"];
        public InputAction InventorySlot3 { get; } = map["InventorySlot3"];
        public InputAction InventorySlot4 { get; } = map["InventorySlot4"];
        public InputAction InventorySlot5 { get; } = map["InventorySlot5"];
    }

    /// <summary>
    /// Slot methods carry their number in the name and not as an argument. A listener that treats
    /// the slots alike can forward each method to a shared one with its number.
    /// </summary>
    public interface IInventoryActions
    {
        void OnInteract(InputActionContext context);
        void OnDropPickUp(InputActionContext context);
        void OnInventorySlot1(InputActionContext context);
        void OnInventorySlot2(InputActionContext context);
        void OnInventorySlot3(InputActionContext context);
        void OnInventorySlot4(InputActionContext context);
        void OnInventorySlot5(InputActionContext context);
    }

    /// <summary>
    /// ReadPlayerInputSystem copies the pressed state of Tap into each command. Hold is an action
    /// of its own and isn't derived from Tap in this class.
    /// </summary>
    public sealed class CombatActions(InputActionMap map) : InputMapActions<ICombatActions>(map)
    {
        public InputAction Tap { get; } = map["Tap"];
        public InputAction Hold { get; } = map["Hold"];
    }

    /// <summary>
    /// Both methods receive only the context, so a listener tells the two actions apart by the
    /// method that is called.
    /// </summary>
    public interface ICombatActions
    {
        void OnTap(InputActionContext context);
        void OnHold(InputActionContext context);
    }

    /// <summary>
    /// The order of the properties has no meaning, because each is looked up by name. That is why
    /// the numbered optional buttons can stand apart from each other.
    /// </summary>
    public sealed class UIActions(InputActionMap map) : InputMapActions<IUIActions>(map)
    {
        /// <summary>
        /// DebugActions has a Pause too. They come from different maps, so a change to one action
        /// object doesn't reach the other.
        /// </summary>
        public InputAction Pause { get; } = map["Pause"];
        public InputAction Restart { get; } = map["Restart"];
        public InputAction Win { get; } = map["Win"];
        public InputAction Photomod { get; } = map["Photomod"];
        public InputAction HideAll { get; } = map["HideAll"];
        public InputAction Cursor { get; } = map["Cursor"];
        public InputAction Start { get; } = map["Start"];
        public InputAction FlowPrevGame { get; } = map["FlowPrevGame"];
        public InputAction FlowNextGame { get; } = map["FlowNextGame"];
        public InputAction Stopwatch { get; } = map["Stopwatch"];
        public InputAction Leaderboard { get; } = map["Leaderboard"];
        public InputAction Back { get; } = map["Back"];
        public InputAction ModuleUp { get; } = map["ModuleUp"];
        public InputAction ModuleDown { get; } = map["ModuleDown"];
        public InputAction Continue { get; } = map["Continue"];
        /// <summary>
        /// The name says nothing about the button's effect; the code that reads the action decides
        /// it.
        /// </summary>
        public InputAction OptionalButton1 { get; } = map["OptionalButton1"];
        public InputAction OptionalButton2 { get; } = map["OptionalButton2"];
        public InputAction NavUp { get; } = map["NavUp"];
        public InputAction NavDown { get; } = map["NavDown"];
        public InputAction NavLeft { get; } = map["NavLeft"];
        public InputAction NavRight { get; } = map["NavRight"];
        public InputAction OptionalButton3 { get; } = map["OptionalButton3"];
        public InputAction OptionalButton4 { get; } = map["OptionalButton4"];
        public InputAction LeftSection { get; } = map["LeftSection"];
        public InputAction RightSection { get; } = map["RightSection"];
        public InputAction Options { get; } = map["Options"];
        public InputAction Reset { get; } = map["Reset"];
        public InputAction Info { get; } = map["Info"];
        public InputAction OptionalButton5 { get; } = map["OptionalButton5"];
        public InputAction OptionalButton6 { get; } = map["OptionalButton6"];
        public InputAction RightStickAxis { get; } = map["RightStickAxis"];
        public InputAction LeftStickAxis { get; } = map["LeftStickAxis"];
        public InputAction Confirm { get; } = map["Confirm"];
        public InputAction ShowWheel { get; } = map["ShowWheel"];
        public InputAction MouseHorizontalScroll { get; } = map["MouseHorizontalScroll"];
        public InputAction LeaveMatch { get; } = map["LeaveMatch"];
        public InputAction SpectateNext { get; } = map["SpectateNext"];
        public InputAction DPadRight { get; } = map["DPadRight"];
        public InputAction DPadLeft { get; } = map["DPadLeft"];
    }

    /// <summary>
    /// OnPause has the same signature in IDebugActions. A class that implements both interfaces
    /// with one public method gets both calls there; explicit implementations keep them apart.
    /// </summary>
    public interface IUIActions
    {
        void OnPause(InputActionContext context);
        void OnRestart(InputActionContext context);
        void OnWin(InputActionContext context);
        void OnPhotomod(InputActionContext context);
        void OnHideAll(InputActionContext context);
        void OnCursor(InputActionContext context);
        void OnStart(InputActionContext context);
        void OnFlowPrevGame(InputActionContext context);
        void OnFlowNextGame(InputActionContext context);
        void OnStopwatch(InputActionContext context);
        void OnLeaderboard(InputActionContext context);
        void OnBack(InputActionContext context);
        void OnModuleUp(InputActionContext context);
        void OnModuleDown(InputActionContext context);
        void OnContinue(InputActionContext context);
        void OnOptionalButton1(InputActionContext context);
        void OnOptionalButton2(InputActionContext context);
        void OnNavUp(InputActionContext context);
        void OnNavDown(InputActionContext context);
        void OnNavLeft(InputActionContext context);
        void OnNavRight(InputActionContext context);
        void OnOptionalButton3(InputActionContext context);
        void OnOptionalButton4(InputActionContext context);
        void OnLeftSection(InputActionContext context);
        void OnRightSection(InputActionContext context);
        void OnOptions(InputActionContext context);
        void OnReset(InputActionContext context);
        void OnInfo(InputActionContext context);
        void OnOptionalButton5(InputActionContext context);
        void OnOptionalButton6(InputActionContext context);
        void OnRightStickAxis(InputActionContext context);
        void OnLeftStickAxis(InputActionContext context);
        void OnConfirm(InputActionContext context);
        void OnShowWheel(InputActionContext context);
        void OnMouseHorizontalScroll(InputActionContext context);
        void OnLeaveMatch(InputActionContext context);
        void OnSpectateNext(InputActionContext context);
        void OnDPadRight(InputActionContext context);
        void OnDPadLeft(InputActionContext context);
    }

    /// <summary>
    /// The keys 1 to 3 have no underscore before the digit, but Debug_Key_0 has one. The lookup
    /// text follows the same spelling, so the names can't be built from a common pattern.
    /// </summary>
    public sealed class DebugActions(InputActionMap map) : InputMapActions<IDebugActions>(map)
    {
        public InputAction Debug_Key1 { get; } = map["Debug_Key1"];
        public InputAction Debug_Key2 { get; } = map["Debug_Key2"];
        public InputAction Debug_Key3 { get; } = map["Debug_Key3"];
        public InputAction Pause { get; } = map["Pause"];
        /// <summary>
        /// Reaches the command only while AllowsFlying is set; keys 1 and 2 are sent without this
        /// condition.
        /// </summary>
        public InputAction Debug_Key_0 { get; } = map["Debug_Key_0"];
        public InputAction Ragdoll { get; } = map["Ragdoll"];
        public InputAction Heal { get; } = map["Heal"];
        /// <summary>
        /// NoClipUp and NoClipDown are read as an Axis, so the command carries a number for each
        /// and not a button bit.
        /// </summary>
        public InputAction NoClipUp { get; } = map["NoClipUp"];
        public InputAction NoClipDown { get; } = map["NoClipDown"];
        public InputAction FPVCamera { get; } = map["FPVCamera"];
        public InputAction InputDebug { get; } = map["InputDebug"];
    }

    /// <summary>
    /// Method names keep the underscores of the action names, as in OnDebug_Key1, so the On prefix
    /// plus the action's name gives the method throughout.
    /// </summary>
    public interface IDebugActions
    {
        void OnDebug_Key1(InputActionContext context);
        void OnDebug_Key2(InputActionContext context);
        void OnDebug_Key3(InputActionContext context);
        void OnPause(InputActionContext context);
        void OnDebug_Key_0(InputActionContext context);
        void OnRagdoll(InputActionContext context);
        void OnHeal(InputActionContext context);
        void OnNoClipUp(InputActionContext context);
        void OnNoClipDown(InputActionContext context);
        void OnFPVCamera(InputActionContext context);
        void OnInputDebug(InputActionContext context);
    }

    /// <summary>
    /// A map of its own, although it has a single action, so it can be handled apart from the
    /// SpectateNext action of the UI map.
    /// </summary>
    public sealed class SpectatorActions(InputActionMap map) : InputMapActions<ISpectatorActions>(map)
    {
        public InputAction Switch { get; } = map["Switch"];
    }

    public interface ISpectatorActions
    {
        void OnSwitch(InputActionContext context);
    }

    /// <summary>
    /// Its FreeLook isn't the one that InitializePexaInputControlsSystem connects to the camera;
    /// that one belongs to MovementActions.
    /// </summary>
    public sealed class MobileActions(InputActionMap map) : InputMapActions<IMobileActions>(map)
    {
        public InputAction FreeLook { get; } = map["FreeLook"];
    }

    /// <summary>
    /// OnFreeLook has the same signature in IMovementActions, so a class that listens to both needs
    /// explicit implementations to know which map called.
    /// </summary>
    public interface IMobileActions
    {
        void OnFreeLook(InputActionContext context);
    }
}
