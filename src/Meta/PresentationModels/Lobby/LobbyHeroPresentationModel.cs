using Pexa.Meta.Models.Team;

namespace Pexa.Meta.PresentationModels;

/// <summary>One hero of the lobby, in a slot of the renderer.</summary>
public interface ILobbyHeroPresentationModel : IDisposable
{
    /// <summary>None without a team.</summary>
    ITeamPlayerStatusPresentationModel? TeamPlayerStatusModel { get; }

    /// <summary>Shows the hero, and follows his changes from now on.</summary>
    void Init();
}

public sealed class LobbyHeroPresentationModel(
    IObservable<CharacterParams> looks,
    ICharacterRenderer renderer,
    int slotIndex,
    Vector3 position,
    ITeamPlayerStatusPresentationModel? status
) : ILobbyHeroPresentationModel
{
    readonly SingleAssignmentDisposable _following = new();

    public ITeamPlayerStatusPresentationModel? TeamPlayerStatusModel => status;

    public void Init() =>
        _following.Disposable = looks.Subscribe(look =>
            renderer.SetAndLoadCharacter(look with { Position = position }, slotIndex)
        );

    public void Dispose() => _following.Dispose();
}

public interface ILobbyHeroModelFactory
{
    /// <param name="playerId">The player's own, or that of a member of his team.</param>
    ILobbyHeroPresentationModel Create(long playerId, int slotIndex, Vector3 position);
}

public sealed class LobbyHeroModelFactory(
    ITeamModel teamModel,
    IReadOnlyStateContainer<Player> state,
    IHeroRendererParamsFactory looks,
    ICharacterRenderer renderer
) : ILobbyHeroModelFactory
{
    public ILobbyHeroPresentationModel Create(long playerId, int slotIndex, Vector3 position)
    {
        var status = teamModel.HasTeam() ? new TeamPlayerStatusPresentationModel(playerId, state, teamModel) : null;
        var look = playerId == state.State.PlayerId ? OwnLook() : LookOf(playerId);
        return new LobbyHeroPresentationModel(look, renderer, slotIndex, position, status);
    }

    IObservable<CharacterParams> OwnLook() =>
        state.Observe(player => player.Formations.ActiveHeroId).Select(looks.Create);

    IObservable<CharacterParams> LookOf(long teammateId) =>
        teamModel
            .Team.Where(team => team.ContainsPlayerId(teammateId))
            .Select(team => team.GetTeamPlayerById(teammateId))
            .Select(member => looks.Create(member.HeroId, member.HeroCustomization ?? new()))
            .DistinctUntilChanged();
}
