namespace Pexa.Common.RPC.Cheats;

/// <summary>Input that a cheat creates for a player, from a certain tick on: a pressed button, or a slot of the
/// wheel.</summary>
public struct ForcedInput(Entity player, NetworkTick due) : IComponent
{
    public readonly Entity Player = player;
    public readonly NetworkTick Due = due;
    public Buttons Button;
    public sbyte Slot = -1;

    /// <summary>Content that replaces that of the slot while it is being picked.</summary>
    public WheelSlot? TemporarySlot;
    public int TicksHeld;
}

/// <summary>Writes forced input over the commands of players and bots, so that the hero reacts as to normal
/// input.</summary>
[RunsIn(WorldKind.Local | WorldKind.Server)]
[InGroup<InputCommandGroup>]
[After<ExecuteBotBtSystem>, Before<ApplyInputSystem>]
public sealed class ForcedInputSystem : SystemBase
{
    /// <summary>Ticks at which the button is pressed and released. It is released at first, so that it counts as a new
    /// press even if the player holds it.</summary>
    const int PressTick = 1,
        ReleaseTick = 4;

    protected override void OnCreate() => Require<ForcedInput>();

    protected override void OnUpdate()
    {
        var now = World.Singleton<NetworkTime>().ServerTick;
        using var waiting = Query<ForcedInput>().Copy();
        foreach (var entity in waiting)
        {
            ref var forced = ref World.Get<ForcedInput>(entity);
            if (forced.Due.IsNewerThan(now))
                continue;

            if (forced.TicksHeld is 0 or ReleaseTick)
                SwapSlot(ref forced);
            Write(forced, now, isPressed: forced.TicksHeld is >= PressTick and < ReleaseTick);
            if (forced.TicksHeld++ == ReleaseTick)
                World.Destroy(entity);
        }
    }

    void SwapSlot(ref ForcedInput forced)
    {
        if (forced.TemporarySlot is not { } temporary)
            return;

        var wheel = World.Buffer<WheelSlot>(forced.Player);
        wheel.TryGetWheelSlotData(forced.Slot, out var own);
        wheel.Put(forced.Slot, temporary);
        forced.TemporarySlot = own;
    }

    void Write(in ForcedInput forced, NetworkTick now, bool isPressed)
    {
        var character = World.Get<CharacterLink>(forced.Player).CharacterEntity;
        if (World.TryBuffer<Input.Input>(character) is not { Exists: true } commands)
            return;

        commands.TryGetLatest(now, out var input);
        input.Tick = now;
        input.SetButton(forced.Button, isPressed);
        if (World.Buffer<WheelSlot>(forced.Player).TryGetWheelSlotData(forced.Slot, out var picked))
        {
            ref var slot = ref picked.CustomizationType == PlayerSetup.EmojiSlots
                ? ref input.EmojiSlot
                : ref input.TauntSlot;
            slot = isPressed ? forced.Slot : (sbyte)-1;
        }

        commands.Put(input);
    }
}
