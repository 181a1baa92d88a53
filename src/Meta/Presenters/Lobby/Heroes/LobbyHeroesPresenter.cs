using Kestro.QuibGF.State.Container;
using Pexa.Meta.Models.Team;
using Pexa.Meta.State;
using BattleTeam = pexaDTO.BattleTeam;

namespace Pexa.Meta.Presenters.Lobby;

/// <summary>Shows the player's hero, and beside it the heroes of the team.</summary>
public sealed class LobbyHeroesPresenter : UIElementBase
{
    readonly CompositeDisposable _teamBindings = [];
    ITeamModel _teamModel = null!;
    IReadOnlyStateContainer<Player> _state = null!;
    IMetaNavigator _navigator = null!;
    ILobbyHeroModelFactory _heroes = null!;
    ICharacterRenderer _renderer = null!;
    IInputDeviceDetector _devices = null!;
    IPlayGamePresentationModel _playGame = null!;
    IVirtualPromptButtonFactory _keys = null!;

    /// <summary>
    /// Slots for the heroes; the player's own hero is in the first. Team members for whom there is no slot aren't
    /// shown.
    /// </summary>
    public LobbyHeroControl[] Slots { get; set; } = [];

    /// <summary>Parent of the slots. It moves aside so that the visible heroes are centred.</summary>
    public RectTransform Platform { get; set; } = null!;

    /// <summary>Scale of the platform in a team, which makes room for the other heroes and for the plates.</summary>
    public float TeamScale { get; set; } = 0.76f;
    public HeroesRenderer Hero { get; set; } = null!;
    public TeamStateControl TeamState { get; set; } = null!;

    public void SetDependency(
        ITeamModel teamModel,
        IReadOnlyStateContainer<Player> state,
        IMetaNavigator navigator,
        ILobbyHeroModelFactory heroes,
        ICharacterRenderer renderer,
        IInputDeviceDetector devices,
        IPlayGamePresentationModel playGame,
        IVirtualPromptButtonFactory keys
    )
    {
        _teamModel = teamModel;
        _state = state;
        _navigator = navigator;
        _heroes = heroes;
        _renderer = renderer;
        _devices = devices;
        _playGame = playGame;
        _keys = keys;
    }

    protected override void OnStart()
    {
        OnDestroyDisposables.Add(
            _teamModel.Team.DistinctUntilChanged(team => team?.Members.Count ?? 0).Subscribe(Rebuild)
        );
        OnDestroyDisposables.Add(_teamBindings);
    }

    void Rebuild(BattleTeam? team)
    {
        _teamBindings.Clear();
        long[] members = team.HasTeam()
            ? [.. team.OrderTeamByLocalPlayer(_state.State).Take(Slots.Length).Select(member => member.Id)]
            : [_state.State.PlayerId];
        var teammates = new List<KickCandidate>();
        foreach (var (slot, playerId) in members.Index())
        {
            if (ShowHero(slot, playerId).TeamPlayerStatusModel is { LocalPlayer: false } status)
                teammates.Add(new(playerId, status));
        }
        foreach (var empty in Slots.Skip(members.Length))
            empty.UnbindAndDisableSceneObject();

        FitPlatform(members.Length, team.HasTeam() ? TeamScale : 1);
        AddPadControls(teammates, team.IsLocalPlayerOwner(_state.State));
    }

    void FitPlatform(int heroes, float scale)
    {
        var middle = Slots.Take(heroes).Average(slot => slot.Rect.AnchoredPosition.X);
        Platform.Scale = new Vector3(scale);
        Platform.AnchoredPosition = Platform.AnchoredPosition with { X = -middle * scale };
        Hero.Reframe();
    }

    ILobbyHeroPresentationModel ShowHero(int slot, long playerId)
    {
        var hero = _heroes.Create(playerId, slot, Slots[slot].HeroPosition);
        _teamBindings.Add(hero);

        // The hero in the first slot stays loaded, since the next module shows the same one.
        if (slot > 0)
            _teamBindings.Add(Disposable.Create(() => _renderer.UnloadCharacter(slot)));
        if (hero.TeamPlayerStatusModel is { } status)
        {
            _teamBindings.Add(status.OnLeave.Subscribe(_ => _navigator.LeaveTeam()));
            _teamBindings.Add(status.OnKick.Subscribe(_ => _navigator.KickTeammate(playerId)));
        }
        hero.Init();
        Slots[slot].SetBindingAndEnableSceneObject(hero);
        return hero;
    }

    void AddPadControls(List<KickCandidate> teammates, bool isHost)
    {
        if (teammates.Count == 0)
        {
            TeamState.UnbindAndDisableSceneObject();
            return;
        }
        var model = new GamepadKickModel(_teamModel, _state, _navigator, _devices, _playGame, _keys, teammates, isHost);
        _teamBindings.Add(model);
        TeamState.SetBindingAndEnableSceneObject(model);
    }
}
