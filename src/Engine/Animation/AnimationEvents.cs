using Engine.Entities;

namespace Engine.Animation;

/// <summary>An event of a clip that the entity's animator has passed in this frame.</summary>
public struct AnimationEvent : IBufferElement
{
    /// <summary>The <see cref="AnimatorHash"/> of the event's name.</summary>
    public uint NameHash;
    public float Value;
}

/// <summary>Raises the events of the clip with the greatest weight in each animator's first layer. It checks the clip's
/// progress once per frame, so an event isn't raised twice when a tick is simulated again.</summary>
[InGroup<PresentationGroup>(First = true)]
[RunsIn(WorldKind.Presentation)]
public sealed class AnimationEventSystem : SystemBase
{
    /// <summary>A share of the clip. If the clip goes back by less, that is a correction of the prediction. If it goes
    /// back by more, it was started again, or a loop began its next round.</summary>
    const float LongestCorrection = 0.4f;

    /// <summary>The position in a clip up to which events have been raised.</summary>
    struct Progress : IComponent
    {
        public uint MotionId;
        public float Share;
    }

    Query animated = null!;
    Query newAnimators = null!;

    protected override void OnCreate()
    {
        animated = Query().All<PlayedClip, Progress, AnimationEvent>();
        newAnimators = Query().All<PlayedClip>().Absent<Progress>();
    }

    protected override void OnUpdate()
    {
        using (var found = newAnimators.Copy())
            foreach (var entity in found)
            {
                World.Add<Progress>(entity);
                World.AddBuffer<AnimationEvent>(entity);
            }
        foreach (var row in animated)
        {
            var events = row.Buffer<AnimationEvent>();
            events.Clear();
            if (HeaviestClip(row.Buffer<PlayedClip>()) is { Clip.Length: > 0 } played)
                Advance(ref row.Get<Progress>(), played, events);
        }
    }

    static PlayedClip HeaviestClip(DynamicBuffer<PlayedClip> all)
    {
        var heaviest = default(PlayedClip);
        foreach (ref var played in all)
            if (played.LayerIndex == 0 && played.Weight > heaviest.Weight)
                heaviest = played;
        return heaviest;
    }

    /// <summary>Raises the events between the last position in the clip and the current one.</summary>
    static void Advance(ref Progress progress, in PlayedClip played, DynamicBuffer<AnimationEvent> events)
    {
        var clip = played.Clip;
        var from = progress.Share;
        var to = played.Time / clip.Length;
        if (played.MotionId != progress.MotionId)
            from = to < LongestCorrection ? -1 : to;
        else if (to < from - LongestCorrection)
        {
            if (clip.Loop)
                Raise(clip, from, 1, events);
            from = -1;
        }
        else if (to < from || clip.Loop && to > from + 1 - LongestCorrection)
            return;
        Raise(clip, from, to, events);
        progress = new Progress { MotionId = played.MotionId, Share = to };
    }

    static void Raise(Clip clip, float after, float until, DynamicBuffer<AnimationEvent> events)
    {
        foreach (var clipEvent in clip.Events)
        {
            var share = clipEvent.Time / clip.Length;
            if (share > after && share <= until)
                events.Add(new AnimationEvent { NameHash = AnimatorHash.Of(clipEvent.Name), Value = clipEvent.Value });
        }
    }
}
