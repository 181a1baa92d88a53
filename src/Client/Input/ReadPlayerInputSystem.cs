/*
 * Samples the controls, the camera and the chosen wheel slots into one Command for each living
 * hero that this client owns. OnUpdate takes the controls from the singleton and stamps the result
 * of Read with the input target tick. Frames can be shorter than ticks, so several commands may be
 * put for the same tick.
 */
using Engine.Maths;
using Pexa.Common.Input;
using Command = Pexa.Common.Input.Input;

namespace Pexa.Client.Input;

/// <summary>Each frame, before the ticks run, turns the player's input into the command of the next tick.</summary>
[InGroup<GatherInputGroup>]
[RunsIn(WorldKind.Client)]
public sealed class ReadPlayerInputSystem : SystemBase
{
    CamerasList? _cameras;
    CustomizationSelectedSlotContainer? _slots;
    Query _characters = null!;

    protected override void OnCreate()
    {
        _cameras = World.FindSceneObject<CamerasList>();
        _slots = World.FindSceneObject<CustomizationSelectedSlotContainer>();
        _characters = Query().All<OwnedLocally, Health, Command>();
        Require<PexaInputControlsHolder>();
        Require<NetworkTime>();
    }

    protected override void OnUpdate()
    {
        var controls = World.Singleton<PexaInputControlsHolder>().InputControls;
        var tick = World.Singleton<NetworkTime>().InputTargetTick;
        // A dead hero gets no new command.
        foreach (var row in _characters)
            if (!row.Get<Health>().IsDead)
                row.Buffer<Command>().Put(Read(controls) with { Tick = tick });
    }

    Command Read(PexaInputControls controls)
    {
        // The container can appear late or be destroyed with its scene, so it is searched for
        // again; the camera list is found only in OnCreate.
        if (_slots is not { IsDestroyed: false })
            _slots = World.FindSceneObject<CustomizationSelectedSlotContainer>();
        var camera = _cameras!.Brain.Object.World;
        var forward = camera.Forward;
        // Pitch is positive downwards: a view 30 degrees up gives −30 before Positive is applied.
        // Without a slot container, both slots are −1, which means no choice.
        var command = new Command
        {
            Direction = controls.Movement.Move.Value,
            CameraPosition = camera.Position,
            LookYaw = Rotations.Positive(camera.Rotation.Yaw()),
            LookPitch = Rotations.Positive(MathF.Atan2(-forward.Y, forward.Horizontal().Length()) * Euler.ToDegrees),
            NoClipUp = controls.Debug.NoClipUp.Axis,
            NoClipDown = controls.Debug.NoClipDown.Axis,
            TauntSlot = unchecked((sbyte)(_slots?.TauntSlot ?? -1)),
            EmojiSlot = unchecked((sbyte)(_slots?.EmojiSlot ?? -1)),
        };
        command.RoundView();
        command.SetButton(Buttons.Tap, controls.Combat.Tap.IsPressed);
        command.SetButton(Buttons.Jump, controls.Movement.Jump.IsPressed);
        command.SetButton(Buttons.Slide, controls.Movement.Slide.IsPressed);
        command.SetButton(Buttons.Sprint, controls.Movement.Sprint.IsPressed);
        command.SetButton(Buttons.Drop, controls.Inventory.DropPickUp.IsPressed);
        // Only this debug key depends on AllowsFlying.
        command.SetButton(Buttons.Debug0, controls.AllowsFlying && controls.Debug.Debug_Key_0.IsPressed);
        command.SetButton(Buttons.Debug1, controls.Debug.Debug_Key1.IsPressed);
        command.SetButton(Buttons.Debug2, controls.Debug.Debug_Key2.IsPressed);
        return command;
    }
}
