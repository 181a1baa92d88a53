using Engine.Entities;

namespace Engine.Animation;

/// <summary>An event of a clip that the entity's animator has passed in this frame.</summary>
public struct AnimationEvent : IBufferElement
{
    /// <summary>By <see cref="AnimatorHash"/>.</summary>
    public uint NameHash;
    public float Value;
}

/// <summary>Raises the events of the clip that counts most in each animator's first layer. It looks once a frame at how far that
/// has come, so a tick that is simulated again raises nothing twice.</summary>
[InGroup<PresentationGroup>(First = true)]
[RunsIn(WorldKind.Presentation)]
public sealed class AnimationEventSystem : SystemBase
{
    /// <summary>Share of a clip. A shorter step back is a correction; a longer one a new start, or the next round of a loop.</summary>
    const float LongestCorrection = 0.4f;

    /// <summary>Up to where the events of a state were raised.</summary>
    struct Progress : IComponent
    {
        public uint MotionId;
        public float Share;
    }

    Query animated = null!;
    Query fresh = null!;

    protected override void OnCreate()
    {
        animated = Query().All<PlayedClip, Progress, AnimationEvent>();
        fresh = Query().All<PlayedClip>().Absent<Progress>();
    }

    protected override void OnUpdate()
    {
        using (var found = fresh.Copy())
            foreach (var entity in found)
            {
                World.Add<Progress>(entity);
                World.AddBuffer<AnimationEvent>(entity);
            }
        foreach (var row in animated)
        {
            var events = row.Buffer<AnimationEvent>();
            events.Clear();
            if (Leading(row.Buffer<PlayedClip>()) is { Clip.Length: > 0 } played)
                Advance(ref row.Get<Progress>(), played, events);
        }
    }

    static PlayedClip Leading(DynamicBuffer<PlayedClip> all)
    {
        var leading = default(PlayedClip);
        foreach (ref var played in all)
            if (played.LayerIndex == 0 && played.Weight > leading.Weight)
                leading = played;
        return leading;
    }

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
        foreach (var one in clip.Events)
            if (one.Time / clip.Length is var share && share > after && share <= until)
                events.Add(new AnimationEvent { NameHash = AnimatorHash.Of(one.Name), Value = one.Value });
    }
}
