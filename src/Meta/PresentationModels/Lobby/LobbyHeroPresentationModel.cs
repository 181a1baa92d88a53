using Pexa.Meta.Models.Team;

namespace Pexa.Meta.PresentationModels;

/// <summary>A hero in the lobby, shown in a slot of the renderer.</summary>
public interface ILobbyHeroPresentationModel : IDisposable
{
    /// <summary>Null if the player has no team.</summary>
    ITeamPlayerStatusPresentationModel? TeamPlayerStatusModel { get; }

    /// <summary>Shows the hero, and from now on all changes to their style.</summary>
    void Init();
}

public sealed class LobbyHeroPresentationModel(
    IObservable<CharacterParams> heroParams,
    ICharacterRenderer renderer,
    int slotIndex,
    Vector3 position,
    ITeamPlayerStatusPresentationModel? status
) : ILobbyHeroPresentationModel
{
    readonly SingleAssignmentDisposable _following = new();

    public ITeamPlayerStatusPresentationModel? TeamPlayerStatusModel => status;

    public void Init() =>
        _following.Disposable = heroParams.Subscribe(hero =>
            renderer.SetAndLoadCharacter(hero with { Position = position }, slotIndex)
        );

    public void Dispose() => _following.Dispose();
}

public interface ILobbyHeroModelFactory
{
    /// <param name="playerId">Id of the player, or of a member of their team.</param>
    ILobbyHeroPresentationModel Create(long playerId, int slotIndex, Vector3 position);
}

public sealed class LobbyHeroModelFactory(
    ITeamModel teamModel,
    IReadOnlyStateContainer<Player> state,
    IHeroRendererParamsFactory rendererParams,
    ICharacterRenderer renderer,
    FullScreenDialogDataProvider fullScreenPopups
) : ILobbyHeroModelFactory
{
    public ILobbyHeroPresentationModel Create(long playerId, int slotIndex, Vector3 position)
    {
        var status = teamModel.HasTeam() ? new TeamPlayerStatusPresentationModel(playerId, state, teamModel) : null;
        var heroParams = playerId == state.State.PlayerId ? ObserveOwnHero() : ObserveTeammatesHero(playerId);
        return new LobbyHeroPresentationModel(heroParams, renderer, slotIndex, position, status);
    }

    /// <summary>Follows the active hero, but leaves the stage to a window that presents a hero until it closes, whatever
    /// dialog lies over it.</summary>
    IObservable<CharacterParams> ObserveOwnHero() =>
        fullScreenPopups
            .CurrentItem.Select(dialog => dialog is NewCharacterWindowDialogData or UpgradeWindowDialogData)
            .DistinctUntilChanged()
            .Select(isTaken =>
                isTaken ? Observable.Empty<int>() : state.Observe(player => player.Formations.ActiveHeroId)
            )
            .Switch()
            .Select(rendererParams.Create);

    /// <summary>Follows whoever stands at the teammate's present index in the team. Another player who takes it over is
    /// shown at once.</summary>
    IObservable<CharacterParams> ObserveTeammatesHero(long teammateId)
    {
        var members = teamModel.Team.Value!.Members;
        var index = members.IndexOf(members.First(member => member.Id == teammateId));
        return teamModel
            .Team.Where(team => team?.Members.Count > index)
            .Select(team => team!.Members[index])
            .DistinctUntilChanged()
            .Select(member => rendererParams.Create(member.HeroId, member.HeroCustomization ?? new()));
    }
}
