/*
 * Supplies made-up results and progress to the screens that end a match, and to a preloader and an
 * item panel. WinnersPage and TeamResultPage both take their teams from SampleTeams, which builds
 * the same ones for the same arguments, and each decides for itself how many of them win.
 * TeamResultPage and BarsPage create their models in OnStart and then update them every frame, so
 * OnStart must have run before the first frame. BarsPage repeats its countdown without end.
 */
using Pexa.Client.UI.BattleUI;
using Pexa.Common.Items;
using Pexa.Meta.Models.Profile;
using Pexa.Meta.Presenters;
using Pexa.Meta.Presenters.Hud;
using ResultTeam = Pexa.Client.UI.BattleUI.TeamModel;

namespace Pexa.Meta.Gallery;

/// <summary>Divides twelve made-up players into teams of equal size.</summary>
static class SampleTeams
{
    /// <summary>
    /// The number of names sets the number of players, and a seat is an index into this array.
    /// </summary>
    static readonly string[] Names =
        "Wobble Biscuit Noodle Sprocket Pudding Ziggy Marble Tofu Bumper Waffle Pickle Doodle".Split();

    static readonly (string Name, string Color)[] Teams =
    [
        ("blue", "#3aa0ff"),
        ("red", "#ff5a5a"),
        ("yellow", "#ffd83d"),
        ("green", "#4fdc74"),
        ("purple", "#b07cff"),
        ("pink", "#ff9ad5"),
    ];

    /// <summary>
    /// The first teams in order are the winners. Of(4, 1) seats 0 to 3, 4 to 7 and 8 to 11, and
    /// only the first team wins. Teams are equal only if the size divides 12: a size of 5 leaves
    /// two players for the last one. Chunk throws for a size below 1.
    /// </summary>
    public static ResultTeam[] Of(int size, int winners) =>
        [
            .. Enumerable
                .Range(0, Names.Length)
                .Chunk(size)
                .Select((seats, index) => Team(seats, index, index < winners)),
        ];

    static ResultTeam Team(int[] seats, int index, bool hasWon)
    {
        // Seat 5 is the local player, so with teams of four the second team is marked as the
        // player's own.
        const int ownSeat = 5;
        // Teams of one make twelve teams for six colours, so the seventh is blue again.
        var (name, color) = Teams[index % Teams.Length];
        var players = seats.Select(seat => new RoundResultPlayerModel
        {
            Name = new(Names[seat]),
            IsWinner = hasWon,
            IsLocalPlayer = seat == ownSeat,
            Skin = new() { Id = 1 + seat % 10 },
            SocialProfile = new() { AvatarId = 11 + seat % 6, FrameId = 1 + seat % 8 },
        });
        var info = new BaseTeamInfo(new($"match_team_{name}"), Color.Hex(color), seats.Contains(ownSeat));
        // Places start at 1 and scores fall by 3 for each team. Even the twelfth team still has 40
        // - 33 = 7 points.
        return new(info, [.. players], new() { Place = index + 1, Score = 40 - 3 * index });
    }
}

/// <summary>Shows the end of a blitz, which also lists the players who have not won.</summary>
sealed class WinnersPage : DialogPage, IProfileElementsFactory
{
    public int TeamSize { get; set; } = 1;

    /// <summary>
    /// The page hands itself to the dialog as the factory, so avatars come from paths built out of
    /// the ids, such as "avatar/11" and "frame/1".
    /// </summary>
    public IAvatarPresentationModel CreateAvatarForSocialProfile(pexaDTO.SocialProfile profile) =>
        new AvatarPresentationModel(
            new ProfileCustomization(null, null, $"avatar/{profile.AvatarId}", null, null, null),
            new ProfileCustomization($"frame/{profile.FrameId}", null, $"frame/{profile.FrameId}", null, null, null)
        );

    public IObservableAvatar CreateObservableAvatarForSocialProfile() =>
        new ObservableAvatar(Observable.Return(CreateAvatarForSocialProfile(new() { AvatarId = 11, FrameId = 1 })));

    protected override BaseDialogData NewData()
    {
        // Single players fill three winning places, while with larger teams only the first team
        // wins.
        var winners = TeamSize == 1 ? 3 : 1;
        return new WinnerDialogData(
            SampleTeams.Of(TeamSize, winners),
            winners,
            TeamSize > 1,
            this,
            CoreUiGameMode.Blitz
        );
    }
}

/// <summary>Shows the end of a round, with the teams that reach the next one.</summary>
sealed class TeamResultPage : SceneBehaviour
{
    GameFlowEventReceiver _flow = null!;

    public RoundResultControl RoundResult { get; set; } = null!;
    public int TeamSize { get; set; } = 2;

    protected override void OnStart()
    {
        // Six players go on as far as whole teams allow: three teams of two, two teams of three,
        // but only one team of four.
        var passing = 6 / TeamSize;
        var result = Object.Add<RoundResultUIEventReceiver>();
        // The receiver gets its players before the presentation model is built on it.
        result.UpdateRoundResultPlayers(SampleTeams.Of(TeamSize, passing), isCoop: true, passing, isWinnerExist: false);
        _flow = Object.Add<GameFlowEventReceiver>();
        RoundResult.SetBinding(new RoundResultPresentationModel(result, _flow, new()));
    }

    protected override void OnFrame(in FrameTime time) => _flow.UpdateView(default);
}

/// <summary>Shows a download in progress, and the panel of a toy that wears out with time.</summary>
sealed class BarsPage : SceneBehaviour, IUserInfoPresentationModel
{
    const float Lifetime = 8;

    EquippedItemPanelPresentationModel _panel = null!;
    ItemModel _toy;

    public PreloaderControl Preloader { get; set; } = null!;
    public EquippedItemPanelControl Panel { get; set; } = null!;

    IObservable<bool> IUserInfoPresentationModel.IsVisible => Observable.Return(false);
    IObservable<ILabelModel?> IUserInfoPresentationModel.UserInfoLabel => Observable.Return<ILabelModel?>(null);

    void IUserInfoPresentationModel.SetVisibility(bool isVisible) { }

    void IUserInfoPresentationModel.ShareCode() { }

    protected override void OnStart()
    {
        // The page passes itself as the user info model, whose members here report nothing to show
        // and ignore calls.
        var download = new BasicBasicPreloaderPresentationModel(
            this,
            LabelModel.Alias("bundle_downloading_content_set"),
            shouldShowProgress: true
        );
        Preloader.SetBinding(download);
        // The bar and the text are set separately, so 0.3 has to be kept in step with the "30%"
        // below.
        download.ProgressBarPresentationModel!.SetProgress(0.3f);
        download.SetProgress("30% (3 / 10 Mb) - 1 Mb/s");

        var visualData = new ItemProgressBarVisualData
        {
            ProgressBarVisualType = 1,
            ItemIconPath = new("toys/Fish"),
            ItemNameAlias = new("toy_Fish"),
        };
        _toy = new()
        {
            VisualData = visualData,
            Time = Lifetime,
            MaxTime = Lifetime,
        };
        _panel = new EquippedItemPanelPresentationModelFactory().Create(_toy, root: null);
        Panel.SetBinding(_panel);
    }

    protected override void OnFrame(in FrameTime time)
    {
        // Counts down by the frame time and starts again at 8 on the frame after the time has
        // reached zero or less. The expression makes a new value, so the panel has to be given it
        // each frame.
        _toy = _toy with { Time = _toy.Time > 0 ? _toy.Time - time.Delta : Lifetime };
        _panel.SetProgress(_toy, ChargeSpendType.Default);
    }
}
