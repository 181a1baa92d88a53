using Pexa.Common.InterRoundScene;
using Pexa.Common.Requests;
using Pexa.Common.Team;

namespace Pexa.Client.UI.BattleUI;

/// <summary>Shows a plate with the player's name over each living hero. It runs last, so that the plates face the
/// current camera.</summary>
[InGroup<PresentationGroup>(Last = true)]
[RunsIn(WorldKind.Client)]
public sealed class NickNameUiSystem : HudFeed<NickNameViewProvider>
{
    int _frame;

    protected override void OnConnected() => Require<ClientFlowState>();

    protected override void OnUpdate()
    {
        if (Receiver.IsDestroyed)
            return;
        _frame++;
        var isCoop = World.HasSingleton<IsCoop>();
        var flow = World.Singleton<ClientFlowState>();
        var isOnStage = !Query<StageHeroTag>().IsEmpty;
        foreach (var row in World.Query<Identity, Name, CharacterLink>())
        {
            if (isOnStage && !row.Has<CloneForInterRoundScene>())
                continue;
            var hero = row.Get<CharacterLink>().CharacterEntity;
            var isDead = World.TryGet(hero, out IsDead dead) && dead.IsConfirmedDead();
            if (isDead || !World.TryGet(hero, out LocalToWorld place))
                continue;
            var view = Receiver.GetViewForPlayer(row.Get<Identity>().ID);
            view.UpdateView(row.Get<Name>().Value, place.Position, _frame, flow, RelationOf(row, isCoop));
        }
        Receiver.RemoveUnUpdated(_frame);
    }

    protected override void OnDisconnected() => Receiver.RemoveAll();

    TeamViewData RelationOf(in Row player, bool isCoop)
    {
        var isLocal = player.IsEnabled<OwnedLocally>();
        if (isCoop && World.TryGet(player.Entity, out CompareToLocalOwnerTeamComponent team))
            return new TeamViewData(team.IsTheSameTeamAsLocalOwner, team.Color, team.IsLocalOwner, true);
        return new TeamViewData(!isCoop && !isLocal, default, isLocal, false);
    }
}
