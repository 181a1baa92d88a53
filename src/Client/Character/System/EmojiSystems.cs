using Pexa.Common.Enums;
using Pexa.Common.Requests;
using Command = Pexa.Common.Input.Input;

namespace Pexa.Client.Character;

/// <summary>Requests the emoji that a player has picked. It looks at the commands themselves and not at the simulated
/// ticks: those of rivals may arrive after their tick, which is never simulated again. Each command counts once.</summary>
[InGroup<PredictedFixedStepGroup>(Last = true)]
[RunsIn(WorldKind.Client)]
public sealed class PlayCharacterEmojiSystem : SystemBase
{
    readonly Dictionary<Entity, Command> _last = [];
    Query _characters = null!;

    protected override void OnCreate()
    {
        Require<NetworkTime>();
        Require(_characters = Query().All<Simulate, Command, EmojiRequestComponent>(), "a character");
    }

    protected override void OnUpdate()
    {
        var now = World.Singleton<NetworkTime>().ServerTick;
        foreach (var row in _characters)
        {
            // A hero who is new has not picked what is still chosen from before.
            var commands = row.Buffer<Command>();
            if (!_last.TryGetValue(row.Entity, out var last) && !TryGetNext(commands, default, now, out last))
                continue;
            while (TryGetNext(commands, last.Tick, now, out var next))
            {
                if (next.EmojiSlot >= 0 && next.EmojiSlot != last.EmojiSlot)
                    row.Get<EmojiRequestComponent>().Id = next.EmojiSlot;
                last = next;
            }
            _last[row.Entity] = last;
        }
    }

    /// <summary>Finds the oldest command after a tick, up to the present one.</summary>
    static bool TryGetNext(DynamicBuffer<Command> commands, NetworkTick after, NetworkTick now, out Command next)
    {
        next = default;
        foreach (ref readonly var command in commands)
            if (
                command.Tick.IsValid
                && !command.Tick.IsNewerThan(now)
                && (!after.IsValid || command.Tick.IsNewerThan(after))
                && (!next.Tick.IsValid || next.Tick.IsNewerThan(command.Tick))
            )
                next = command;
        return next.Tick.IsValid;
    }
}

/// <summary>Shows the requested emoji from the player's wheel.</summary>
[InGroup<PresentationGroup>]
[RunsIn(WorldKind.Client)]
public sealed class EmojiRequestHandlerSystem : SystemBase
{
    Query _characters = null!;
    IEmojiEventReceiver? _receiver;

    protected override void OnCreate()
    {
        _receiver = World.FindSceneObject<IEmojiEventReceiver>();
        Require(_characters = Query().All<PlayerLink, Identity, EmojiRequestComponent>(), "a character");
    }

    protected override void OnUpdate()
    {
        foreach (var row in _characters)
        {
            ref var request = ref row.Get<EmojiRequestComponent>();
            if (request.Id == -1)
                continue;
            var index = request.Id;
            request.Id = -1;
            if (World.TryBuffer<WheelSlot>(row.Get<PlayerLink>().PlayerEntity).TryGetWheelSlotData(index, out var slot))
                _receiver?.ShowEmoji(row.Get<Identity>().ID, slot.Id);
        }
    }
}
