using Engine.Animation;
using Pexa.Common.LevelManagement.Bounds;

namespace Pexa.Common.Character.Systems;

/// <summary>Gives the visible body of a character that is gone to the next character of the same player. When all
/// characters are created anew at the start of play, nobody sees it.</summary>
[InGroup<SimulationGroup>]
[After<PredictedGroup>]
[After<LevelResetSystemGroup>]
[Before<TransformGroup>]
public sealed class KeepBodySystem : SystemBase
{
    readonly Dictionary<ushort, (Entity Character, ActualSkinData Skin)> _lastBodies = [];
    Query _characters = null!,
        _toys = null!;

    protected override void OnCreate()
    {
        _toys = Query().All<ItemVisualLoadComponent>();
        Require(
            _characters = Query().All<CharacterTag, Identity, Skin, ActualSkinData>().None<StageHeroTag>(),
            "a character"
        );
    }

    protected override void OnUpdate()
    {
        using var characters = _characters.Copy();
        foreach (var character in characters)
        {
            var player = World.Get<Identity>(character).ID;
            var actual = World.Get<ActualSkinData>(character);
            if (World.Exists(actual.GradeEntity))
                _lastBodies[player] = (character, actual);
            else if (
                actual.Id == null
                && _lastBodies.TryGetValue(player, out var last)
                && !World.Has<CharacterTag>(last.Character)
                && World.Exists(last.Skin.GradeEntity)
            )
                HandOver(last.Character, last.Skin, character);
        }
    }

    void HandOver(Entity from, in ActualSkinData skin, Entity to)
    {
        var body = skin.GradeEntity;
        World.Set(to, skin);
        World.Set(to, new GradeLink { Grade = body });
        World.Set(body, new AnimationParameterBufferLink { Value = to });

        // The new character knows nothing of a fall or an attack that the old one was in.
        if (World.TryBuffer<AnimatorLayer>(body) is { Exists: true, Length: > 0 } layers)
            World.Buffer<AnimatorParameter>(body).ResetParameters(layers[0].Controller);

        // Nor do they hold the old one's toy, which hangs on a bone of the body.
        using var toys = _toys.Copy();
        foreach (var toy in toys)
        foreach (ref readonly var bone in World.TryBuffer<BoneElement>(body))
            if (bone.Entity == World.Get<ItemVisualLoadComponent>(toy).Parent)
                World.DestroyViewEntities(toy);

        // The body still shows the old one's outline and colour effect. Taken for shown, they are cleared in this frame.
        if (World.Has<AreaOutlineComponent>(to))
            World.Get<AreaOutlineComponent>(to).IsVisableInLastUpdate = true;
        if (World.Has<ColorFillComponent>(to))
            World.Get<ColorFillComponent>(to).Alpha = 1;

        // The body is destroyed with its new owner, not with the old one.
        foreach (ref var owned in World.TryBuffer<CleanUpBuffer>(from))
            if (owned.Entity == body)
                owned = default;
        World.AddBuffer<CleanUpBuffer>(to).Add(new CleanUpBuffer { Entity = body });
    }
}
