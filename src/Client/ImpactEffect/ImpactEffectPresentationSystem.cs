using Engine.Maths;
using Pexa.Common.Enums;
using Pexa.Common.ImpactEffects;

namespace Pexa.Client.ImpactEffects;

/// <summary>Shows impact effects. Each takes a visual from the pool of its preset and returns it when the effect is
/// gone.</summary>
[InGroup<PresentationGroup>]
[RunsIn(WorldKind.Presentation)]
public sealed class ImpactEffectPresentationSystem : SystemBase
{
    const int MaxIdle = 10000;

    /// <summary>Ticks after which an effect with a direction begins to move.</summary>
    const int MovesAfter = 2;

    /// <summary>Size of the effects of blows among others. So those of the own hero stand out in a crowd.</summary>
    const float SizeAmongOthers = 0.55f;

    /// <summary>Size of the effects of blows that the own hero lands or takes, and how far behind both heroes they are. They
    /// frame the two, and hide neither.</summary>
    const float SizeOfOwn = 2.4f,
        OwnBehind = 0.7f;

    /// <summary>What is seen of any blow that the own hero takes, at their body. So nobody mistakes it for a blow that they
    /// land.</summary>
    static readonly Hash128 Struck = Hash128.Of("Struck");

    /// <summary>From a hero's feet, in metres.</summary>
    static readonly Vector3 Shoulders = new(0, 1.2f, 0);

    readonly Dictionary<Hash128, int> _impactEffectsIndexes = [];
    readonly Dictionary<Entity, ImpactEffectVisual> _currentEffects = [];
    readonly Dictionary<Hash128, ObjectPool<ImpactEffectVisual>> _effectsPoolsMap = [];
    readonly List<Entity> _outdated = [];
    Query _waiting = null!,
        _playing = null!;

    protected override void OnCreate()
    {
        Require<WorldContext>();
        Require<ImpactEffectPreset>();
        Require<ImpactEffectsConfig>();
        Require<SceneStageLink>();
        Require<RenderSceneLink>();
        _waiting = Query().All<ImpactEffect, ReadyEffectTag>().Off<PlayingEffectTag>();
        _playing = Query().All<ImpactEffect, PlayingEffectTag>();
    }

    protected override void OnStartRunning()
    {
        if (_impactEffectsIndexes.Count > 0)
            return;
        var presets = World.SingletonBuffer<ImpactEffectPreset>();
        for (var i = 0; i < presets.Length; i++)
            _impactEffectsIndexes[presets[i].Id] = i;
    }

    protected override void OnUpdate()
    {
        if (!_waiting.IsEmpty)
            StartWaiting();
        Move();
        ClearOutdatedEffects();
    }

    void StartWaiting()
    {
        ref readonly var context = ref World.Singleton<WorldContext>();
        var presets = World.SingletonBuffer<ImpactEffectPreset>();
        var sounds = World.TrySingleton<SoundServiceSingletonStorage>(out var storage) ? storage.Service : null;
        using var commands = World.NewCommands();
        foreach (var row in _waiting)
        {
            ref var effect = ref row.Get<ImpactEffect>();
            if (!_impactEffectsIndexes.TryGetValue(effect.Request.EffectPresetId, out var index))
            {
                Log.Error(
                    $"EffectPreset with guid <b>'{effect.Request.EffectPresetId}<b>' is missing, add him to the ImpactEffectAuthoring to bake"
                );
                effect.Duration = 1;
                continue;
            }
            ref var preset = ref presets[index];
            var request = effect.Request;
            var isTaken = IsBlow(request) && World.IsEnabled<OwnedLocally>(request.Target);
            var shown = isTaken ? presets[_impactEffectsIndexes.GetValueOrDefault(Struck, index)] : preset;
            if (!shown.Asset.LoadAsync())
                continue;
            if (!preset.OutlineZoneEntity.IsNull)
                commands.Set(
                    commands.Instantiate(preset.OutlineZoneEntity),
                    new LocalTransform(request.Position, Quaternion.Identity)
                );
            commands.SetEnabled<PlayingEffectTag>(row.Entity, true);
            effect.Duration =
                request.Duration > 0
                    ? (int)request.Duration
                    : (int)MathF.Round(shown.Asset.GetLongestDurationInSeconds() / context.DT);
            var visual = CreateVisual(shown, request);
            _currentEffects[row.Entity] = visual;
            if (
                preset.Asset.SoundIndex != ImpactEffectAssetBlob.NoSound
                && !request.IgnoreSound
                && sounds?.GetSoundById(preset.Asset.SoundIndex) is { } sound
            )
            {
                var isOnMe = World.IsEnabled<OwnedLocally>(request.Target);
                var isAmongOthers =
                    !isOnMe
                    && World.Has<CharacterTag>(request.AssociatedWithEntity)
                    && !World.IsEnabled<OwnedLocally>(request.AssociatedWithEntity);
                commands.MakeSound(
                    request.Target,
                    request.PickupType,
                    request.PickupSkinId,
                    sound,
                    request.AssociatedWithEntity,
                    request.Position,
                    request.SpawnEffectsAsChild,
                    isOnMe: isOnMe,
                    isAmongOthers: isAmongOthers
                );
                if (IsBlow(request) && sounds.GetSoundByName(SoundExtensions.Body) is { } body)
                    commands.MakeSound(
                        request.Target,
                        pickupType: 0,
                        pickupSkinId: 0,
                        body,
                        request.Target,
                        request.Position,
                        isAmongOthers: isAmongOthers
                    );
            }
            if (!request.SpawnEffectsAsChild)
                continue;
            commands.Add(
                row.Entity,
                new ImpactEffectFollowTarget
                {
                    Target = request.Target,
                    UseBone = request.UseBones,
                    Bone = (int)request.Bone,
                    PositionOffset = preset.Asset.PositionOffset,
                    RotationOffset = preset.Asset.RotationOffset,
                }
            );
            commands.Add(row.Entity, new ImpactEffectVisualLink(visual));
        }
        commands.Playback();
    }

    bool IsBlow(in ImpactEffectCreateRequest request) =>
        request.Target != request.AssociatedWithEntity
        && World.Has<CharacterTag>(request.Target)
        && World.Has<CharacterTag>(request.AssociatedWithEntity);

    ImpactEffectVisual CreateVisual(in ImpactEffectPreset preset, in ImpactEffectCreateRequest request)
    {
        if (!_effectsPoolsMap.TryGetValue(preset.Id, out var pool))
            _effectsPoolsMap[preset.Id] = pool = NewPool(preset, request.Layer);
        var visual = pool.Take();
        var position = request.Position;
        var size = 1f;
        var isOwn =
            World.IsEnabled<OwnedLocally>(request.Target)
            || World.IsEnabled<OwnedLocally>(request.AssociatedWithEntity);
        if (IsBlow(request) && !isOwn)
            size = SizeAmongOthers;
        else if (IsBlow(request) && World.Singleton<RenderSceneLink>().Scene.Cameras is [var camera, ..])
        {
            position = World.Get<LocalToWorld>(request.Target).Position + Shoulders;
            var attacker = World.Get<LocalToWorld>(request.AssociatedWithEntity).Position + Shoulders;
            var view = (position - camera.Position).NormalizeOrZero();
            position += view * (Math.Max(0, Vector3.Dot(attacker - position, view)) + OwnBehind);
            size = SizeOfOwn;
        }
        visual.Object.World = new LocalTransform(
            position,
            request.Rotation == default ? Quaternion.Identity : request.Rotation,
            size
        );
        return visual;
    }

    ObjectPool<ImpactEffectVisual> NewPool(ImpactEffectPreset preset, int layer)
    {
        var stage = World.Singleton<SceneStageLink>().Stage;
        return new ObjectPool<ImpactEffectVisual>(
            () => ImpactEffectVisual.Create(stage, preset, layer),
            visual => visual.Reset(),
            visual => visual.Stop(),
            visual => visual.Dispose(),
            MaxIdle
        );
    }

    void Move()
    {
        ref readonly var context = ref World.Singleton<WorldContext>();
        foreach (var row in _playing)
        {
            ref readonly var request = ref row.Get<ImpactEffect>().Request;
            if (
                request.Direction == default
                || !context.CurrentTick.IsValid
                || context.CurrentTick.TicksSince(request.Start) < MovesAfter
            )
                continue;
            if (_currentEffects.TryGetValue(row.Entity, out var visual))
                visual.Object.Local.Position += request.Direction * (request.Speed * DeltaTime);
        }
    }

    void ClearOutdatedEffects()
    {
        _outdated.Clear();
        foreach (var entity in _currentEffects.Keys)
            if (!World.Exists(entity))
                _outdated.Add(entity);
        foreach (var entity in _outdated)
        {
            _currentEffects.Remove(entity, out var visual);
            DeactivateEffect(visual!);
        }
    }

    void DeactivateEffect(ImpactEffectVisual visual)
    {
        if (visual.IsDestroyed)
            return;
        if (_effectsPoolsMap.TryGetValue(visual.Preset.Id, out var pool))
            pool.Return(visual);
        else
        {
            Log.Error($"No pool for {visual.Preset.Id} preset");
            visual.Dispose();
        }
    }

    protected override void OnDestroy()
    {
        foreach (var visual in _currentEffects.Values)
            visual.Dispose();
        _currentEffects.Clear();
        foreach (var pool in _effectsPoolsMap.Values)
            pool.Dispose();
        _effectsPoolsMap.Clear();
    }
}
