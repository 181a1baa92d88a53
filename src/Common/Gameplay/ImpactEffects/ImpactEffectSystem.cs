namespace Pexa.Common.ImpactEffects.Systems;

/// <summary>Creates the requested effects and removes expired ones. When a tick is replayed, it requests its effects
/// again; those that exist already are not created twice. A server only clears the requests.</summary>
[InGroup<PredictedFixedStepGroup>(Last = true)]
public sealed class ImpactEffectSystem : SystemBase
{
    readonly HashSet<ImpactEffectCreateRequest> _newRequests = new(16);
    readonly RaisedEffects _raised = new();
    Query _requests = null!,
        _effects = null!;

    protected override void OnCreate()
    {
        Require<ImpactEffectsConfig>();
        Require<NetworkTime>();
        Require<WorldContext>();
        Require(Query().Any<ImpactEffectCreateRequest>().Any<ImpactEffect>(), nameof(ImpactEffectCreateRequest));
        _requests = Query<ImpactEffectCreateRequest>();
        _effects = Query<ImpactEffect>();
    }

    protected override void OnUpdate()
    {
        _newRequests.Clear();
        foreach (var row in _requests)
        {
            ref var request = ref row.Get<ImpactEffectCreateRequest>();
            if (!request.EffectPresetId.IsEmpty)
                _newRequests.Add(request);
        }
        _requests.DestroyAll();
        if (World.IsServer)
            return;

        var now = World.Singleton<NetworkTime>().ServerTick;
        var maxDuration = World.Singleton<ImpactEffectsConfig>().EffectMaxDuration;
        var dt = World.Singleton<WorldContext>().DT;
        using var commands = World.NewCommands();
        foreach (var row in _effects)
        {
            ref var effect = ref row.Get<ImpactEffect>();
            if (!World.IsClient && effect.Request.Start == now && _newRequests.Remove(effect.Request))
                continue;
            if (effect.IsExpired(now, maxDuration, dt))
                commands.Destroy(row.Entity);
        }
        foreach (var request in _newRequests)
            if (!World.IsClient || _raised.TryAdd(request))
                CreateImpactEffect(commands, request);
        commands.Playback();
    }

    /// <summary>Called on a client before the ticks after `tick` are replayed.</summary>
    public void GoBackTo(NetworkTick tick) => _raised.GoBackTo(tick);

    /// <summary>Creates an effect directly, without a request.</summary>
    public static Entity CreateImpactEffect(CommandBuffer commands, in ImpactEffectCreateRequest request)
    {
        var effect = commands.Create(new ImpactEffect { Request = request });
        commands.Add<ReadyEffectTag>(effect);
        commands.Add<PlayingEffectTag>(effect);
        commands.SetEnabled<PlayingEffectTag>(effect, false);
        return effect;
    }
}
