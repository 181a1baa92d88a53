using Pexa.Common.Enums;
using Pexa.Common.Input;
using Pexa.Common.Requests;

namespace Pexa.Client.Character;

/// <summary>Requests the emoji that a player has picked. When a tick is simulated again, its request isn't
/// repeated.</summary>
[InGroup<PredictedFixedStepGroup>(Last = true)]
[RunsIn(WorldKind.Client)]
public sealed class PlayCharacterEmojiSystem : SystemBase
{
    readonly Dictionary<Entity, NetworkTick> _last = [];
    Query _characters = null!;

    protected override void OnCreate() =>
        Require(_characters = Query().All<Simulate, CurrentInput, EmojiRequestComponent>(), "a character");

    protected override void OnUpdate()
    {
        foreach (var row in _characters)
        {
            ref readonly var input = ref row.Get<CurrentInput>();
            if (!input.EmojiSlotSelected())
                continue;
            var tick = input.Value.Tick;
            if (
                _last.TryGetValue(row.Entity, out var lastTick)
                && lastTick.IsValid
                && tick.IsValid
                && !tick.IsNewerThan(lastTick)
            )
                continue;
            _last[row.Entity] = tick;
            row.Get<EmojiRequestComponent>().Id = input.Value.EmojiSlot;
        }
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
