namespace Pexa.Common.RPC.Cheats;

/// <summary>A button that a cheat presses for a player, or a slot of the wheel that it picks, from a tick on.</summary>
public struct ForcedInput(Entity player, NetworkTick due) : IComponent
{
    public readonly Entity Player = player;
    public readonly NetworkTick Due = due;
    public Buttons Button;
    public sbyte Slot = -1;

    /// <summary>Stands in that slot while it is picked.</summary>
    public WheelSlot? Lent;
    public int TicksHeld;
}

/// <summary>Writes forced input over the commands of players and bots, so that the hero does just what it would do for
/// them.</summary>
[RunsIn(WorldKind.Local | WorldKind.Server)]
[InGroup<InputCommandGroup>]
[After<ExecuteBotBtSystem>, Before<ApplyInputSystem>]
public sealed class ForcedInputSystem : SystemBase
{
    /// <summary>Let go, pressed, let go: whatever the player holds meanwhile, it is a new press.</summary>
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
                SwapLent(ref forced);
            Write(forced, now, isPressed: forced.TicksHeld is >= PressTick and < ReleaseTick);
            if (forced.TicksHeld++ == ReleaseTick)
                World.Destroy(entity);
        }
    }

    void SwapLent(ref ForcedInput forced)
    {
        if (forced.Lent is not { } lent)
            return;

        var wheel = World.Buffer<WheelSlot>(forced.Player);
        wheel.TryGetWheelSlotData(forced.Slot, out var own);
        wheel.Put(forced.Slot, lent);
        forced.Lent = own;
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
