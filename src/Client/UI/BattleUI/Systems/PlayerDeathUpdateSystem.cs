using Pexa.Common.Animation;
using Pexa.Common.Character.DeathInfo;
using Pexa.Common.Character.Processors.LocoProcessors;
using Pexa.Common.Score;
using Pexa.Common.Spawn.Components;
using Pexa.Common.Triggers;

namespace Pexa.Client.UI.BattleUI;

/// <summary>Reports whether the local hero is dead, who killed them, and when they respawn.</summary>
[InGroup<PresentationGroup>]
[RunsIn(WorldKind.Client)]
public sealed class PlayerDeathUpdateSystem : HudFeed<PlayerDeathEventReceiver>
{
    protected override void OnConnected()
    {
        Require<NetworkTime>();
        Require<ItemIdElement>();
        Require<WorldContext>();
    }

    protected override void OnUpdate()
    {
        var hero = FindLocalHero();
        var isDead = World.TryGet(hero, out IsDead dead) && dead.IsConfirmedDead();

        // Between two rounds there are no respawn settings, and no hero counts as dead.
        if (!isDead || !World.TrySingleton(out RespawnSettings respawn))
        {
            Receiver.SetAliveState();
            return;
        }
        var now = World.Singleton<NetworkTime>().ServerTick;
        var tickRate = World.Singleton<WorldContext>().SimulationTickRate;
        Receiver.SetRespawnTimer(respawn.RespawnDelay - (float)now.TicksSince(dead.DeathTime) / tickRate);
        if (Receiver.State.Value != PlayerDeathState.Alive)
            return;

        World.TryGet(hero, out HitmarkHolder hitmark);
        World.TrySingleton(out KillScoreSettings kills);
        ScoreExtension.IsKill(World, hitmark, now, kills, tickRate, out var isSuicide, out var killer);
        if (isSuicide || World.IsEnabled<OwnedLocally>(killer))
            Receiver.SetSuicideState(DeathIndexOf(hero));
        else
            ReportKill(hero, killer);
    }

    Entity FindLocalHero()
    {
        foreach (var row in World.Query<CharacterLink, OwnedLocally>())
            if (World.Exists(row.Get<CharacterLink>().CharacterEntity))
                return row.Get<CharacterLink>().CharacterEntity;
        return Entity.Null;
    }

    void ReportKill(Entity hero, Entity killer)
    {
        World.TryGet(killer, out SocialProfile profile);
        World.TryGet(killer, out Name name);
        World.TryGet(killer, out Skin skin);
        var tauntTime = World.TrySingleton(out TauntClipsData taunts)
            ? taunts.GetTauntClipDeathCardTimeStep(profile.DefeatTaunt)
            : 0;
        World.TryGet(hero, out HitReactionComponent hit);
        World.TryGet(hit.ActualSource, out SpecialObject hazard);
        Receiver.SetKilledByPlayerState(profile, name, skin, PickupOf(hit), hazard.DeathInfoIndex, tauntTime);
    }

    PickupSkin PickupOf(in HitReactionComponent hit)
    {
        var ids = World.SingletonBuffer<ItemIdElement>();
        var type = hit.ItemType.EnumValue;
        return type > 0 && type < ids.Length
            ? new PickupSkin { PickupId = ids[type].Id, SkinId = hit.ItemSkinId }
            : new PickupSkin { PickupId = -1, SkinId = -1 };
    }

    int DeathIndexOf(Entity hero)
    {
        World.TryGet(hero, out DeathInfoOverride chosen);
        if (chosen.Tick.IsValid && chosen.Tick.IsNewerThan(World.Singleton<WorldContext>().CurrentTick))
            return chosen.Index;
        return World.TryGet(hero, out DeathInfo info) ? info.Index : 0;
    }
}
