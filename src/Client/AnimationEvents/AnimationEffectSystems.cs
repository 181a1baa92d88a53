/*
 * Turns the animation events of bodies into impact effects and keeps an event from playing again
 * too soon. The first system looks up an event's effects, skips it if its hash is in the body's
 * AnimationEventHandledElement buffer, and otherwise queues both a new entry and the effects. The
 * second runs after it and removes entries whose time is up, which lets the event play again.
 */
using Engine.Animation;
using Pexa.Common;
using Pexa.Common.Animation;
using Pexa.Common.ImpactEffects.Systems;

namespace Pexa.Client.AnimationEvents;

/// <summary>Entry of a body's list of animation events that have just played. They aren't repeated for a
/// moment.</summary>
public struct AnimationEventHandledElement : IBufferElement
{
    /// <summary>
    /// Time at which the rest ends, not when the event was raised.
    /// </summary>
    public double Time;
    public uint EventHash;
}

/// <summary>Plays the effects of animation events, such as those of steps and swings.</summary>
[InGroup<PresentationGroup>]
[Before<ImpactEffectPresentationSystem>]
[RunsIn(WorldKind.Presentation)]
public sealed class AnimationEffectHandleSystem : SystemBase
{
    Query _bodies = null!;

    protected override void OnCreate()
    {
        Require<NetworkTime>();
        Require<AnimationEventFXPresetComponent>();
        _bodies = Query().All<AnimationEvent, AnimationParameterBufferLink, BoneElement, LocalToWorld>();
    }

    protected override void OnUpdate()
    {
        var presets = World.Singleton<AnimationEventFXPresetComponent>();
        // Entries and effects are created at Playback, so WasJustHandled sees only entries from
        // earlier updates.
        using var commands = World.NewCommands();
        foreach (var row in _bodies)
        {
            // Play reads the linked character, which may be gone before its body.
            if (!World.Exists(row.Get<AnimationParameterBufferLink>().Value))
                continue;
            foreach (var raised in row.Buffer<AnimationEvent>())
            {
                if (
                    !presets.TryGetAnimFxPreset(raised.NameHash, out var elements)
                    || WasJustHandled(row, raised.NameHash)
                )
                    continue;
                commands.Append(
                    row.Entity,
                    new AnimationEventHandledElement
                    {
                        Time = Elapsed + elements.Max(element => element.Rest),
                        EventHash = raised.NameHash,
                    }
                );
                foreach (var element in elements)
                    Play(element, row, commands);
            }
        }
        commands.Playback();
    }

    static bool WasJustHandled(in Row body, uint hash)
    {
        foreach (var handled in body.Buffer<AnimationEventHandledElement>())
            if (handled.EventHash == hash)
                return true;
        return false;
    }

    void Play(AnimationEventElementBlob element, in Row body, CommandBuffer commands)
    {
        // The bone's enum value is the index into the buffer, so the two must keep the same order.
        var origin = element.CharacterBoneToSpawn is { } bone
            ? body.Buffer<BoneElement>()[(int)bone].Entity
            : body.Entity;
        // A NaN in one coordinate makes the squared length NaN, so one test covers all three.
        if (!World.TryGet(origin, out LocalToWorld transform) || float.IsNaN(transform.Position.LengthSquared()))
            return;
        var character = body.Get<AnimationParameterBufferLink>().Value;
        ImpactEffectSystem.CreateImpactEffect(
            commands,
            element.EffectPreset.At(new LocalTransform(transform.Position, transform.Rotation)) with
            {
                Position = Vector3.Transform(element.EffectPreset.PositionOffset, transform.Value),
                Target = character,
                AssociatedWithEntity = character,
                Start = World.Singleton<NetworkTime>().ServerTick,
                Layer = World.Has<MetaCharacterTag>(character) ? MenuLayer.Index : 0,
            }
        );
    }
}

[InGroup<PresentationGroup>]
[After<AnimationEffectHandleSystem>]
[RunsIn(WorldKind.Presentation)]
public sealed class AnimationEffectBufferCleanSystem : SystemBase
{
    protected override void OnCreate() => Require<ConstantSingleton>();

    protected override void OnUpdate()
    {
        var threshold = World.Singleton<ConstantSingleton>().AnimationFXTimeThreshold;
        foreach (var row in Query<AnimationEventHandledElement>())
        {
            var handled = row.Buffer<AnimationEventHandledElement>();
            // Goes backwards because RemoveAtSwapBack moves the last entry into the gap, and that
            // one has been checked already. With a threshold of 0.1, an entry of 10.5 goes once
            // Elapsed is past 10.6.
            for (var i = handled.Length - 1; i >= 0; i--)
                if (handled[i].Time + threshold < Elapsed)
                    handled.RemoveAtSwapBack(i);
        }
    }
}
