/*
 * Shows the outcome of a round, as a short label and as a board of teams with their players. The
 * board binds a collection of teams, each team binds its players and works out its own height, and
 * the collection then sizes the grid by the tallest team. Heights therefore have to be known
 * before the grid is set. Sounds are scene objects that are switched on, so hiding and reusing
 * these controls must also switch them off or unbind them.
 */
namespace Pexa.Meta.Presenters.Hud;

public sealed class RoundResultLabelControl : BaseControl<IRoundResultLabelPresentationModel>
{
    public PexaTextWrapper Title { get; set; } = null!;
    public StateSwitcher Switcher { get; set; } = null!;

    /// <summary>These sound when the round is over: one for those who go on, and one for the others.</summary>
    public SceneObject Fanfare { get; set; } = null!;
    public SceneObject Buzzer { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        Title.SetAlias(Model.Alias);
        // Exactly one of the two is active after a binding.
        Fanfare.Active = Model.HasPlayerPassed;
        Buzzer.Active = !Model.HasPlayerPassed;
        Switcher.SwitchState(Model.State);
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        // Leaves the state of the last result, so that the label doesn't come back with it before
        // it is bound again.
        Switcher.SwitchState("Disabled");
    }
}

public sealed class RoundResultControl : BaseControl<IRoundResultPresentationModel>
{
    public MatchResultAnimation Animation { get; set; } = null!;
    public LabelControl Heading { get; set; } = null!;
    public RoundResultTeamsCollectionControl Teams { get; set; } = null!;
    public ProgressBarControl Bar { get; set; } = null!;
    public PexaTextWrapper Timer { get; set; } = null!;
    public LabelControl NextStage { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        // Runs on every binding, so a new model plays the animation from here again.
        Animation.PlayNextRound();
        Heading.SetBinding(Model.TitleLabel);
        Teams.SetBinding(Model.Teams);
        NextStage.SetBindingAndSetActive(Model.NextStageLabel);
        modelBindings.Add(Model.ProgressBar.Subscribe(Bar.SetBindingAndSetActive));
        modelBindings.Add(Model.Timer.Subscribe(text => Timer.SetFixedString(text)));
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        // Otherwise the board would show the last round again for a moment, and tell its news.
        Teams.Unbind();
    }
}

public sealed class RoundResultTeamsCollectionControl : CommonCollectionControl
{
    public GridLayoutGroupCentered Grid { get; set; } = null!;

    /// <summary>Number of teams from which on the grid's rows are limited instead of its columns.</summary>
    public int TeamsCountToSwitchConstraint { get; set; } = 5;
    public int MaxLines { get; set; } = 3;

    /// <summary>
    /// Chooses the shape of the grid from the number of teams and the space there is. It runs only
    /// when the collection is bound, so a later change in a team's height doesn't alter the grid.
    /// </summary>
    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        // Has to come first: it fills Items, and binding the rows sets the heights that are read
        // below.
        base.OnModelUpdate(modelBindings);
        Grid.Limit = Items.Count < TeamsCountToSwitchConstraint ? GridLimit.Columns : GridLimit.Rows;
        // All cells are the same size, so the tallest team decides. DefaultIfEmpty gives 0 for an
        // empty list, where Max alone would throw.
        var tallest = Items.OfType<RoundResultTeamInfoControl>().Select(team => team.Height).DefaultIfEmpty().Max();
        Grid.CellSize = Grid.CellSize with { Y = tallest };
        // Rounded down, so that a row that fits only in part isn't counted: a height of 900 with
        // teams of 400 and a spacing of 20 gives 900 / 420, which is 2.
        var rowsThatFit = (int)(Object.Get<RectTransform>()!.Size.Y / (tallest + Grid.Spacing.Y));
        // Four teams are arranged two by two.
        var columns = Items.Count > MaxLines ? (Items.Count + 1) / 2 : MaxLines;
        // At least one row is kept even if a team is taller than the board, and never more than
        // MaxLines. With the defaults, three teams or fewer get 3 columns, four get (4 + 1) / 2 =
        // 2, and from five on the rows count.
        Grid.Count = Grid.Limit == GridLimit.Rows ? Math.Clamp(rowsThatFit, 1, MaxLines) : columns;
    }
}

public sealed class RoundResultTeamInfoControl : PoolableBaseControl<IRoundResultTeamInfoPresentationModel>
{
    public CommonCollectionControl Players { get; set; } = null!;
    public TeamNameLabelControl TeamName { get; set; } = null!;
    public SceneObject YouTeamMark { get; set; } = null!;
    public float RowHeight { get; set; }
    public float NameHeight { get; set; }
    public float Height { get; private set; }

    protected override void OnModelUpdate(IRoundResultTeamInfoPresentationModel team, CompositeDisposable modelBindings)
    {
        Players.SetBinding(team.Players);
        TeamName.SetBindingAndSetActive(team.NameLabel);
        YouTeamMark.Active = team.IsLocalPlayerTeam;
        // Calculated from the model instead of measured, so it is ready as soon as the team is
        // bound. Three players at a RowHeight of 40 and a NameHeight of 30 make 150, or 120
        // without a name.
        Height = team.Players.Items.Count * RowHeight + (team.NameLabel == null ? 0 : NameHeight);
    }
}

public sealed class RoundResultPlayerInfoControl : PoolableBaseControl<IRoundResultPlayerInfoPresentationModel>
{
    public MatchResultPlayerAnimation Animation { get; set; } = null!;
    public LabelControl PlayerName { get; set; } = null!;
    public ExtendedImage Portrait { get; set; } = null!;
    public SceneObject Passed { get; set; } = null!;
    public SceneObject LocalPlayerMark { get; set; } = null!;

    /// <summary>One of these sounds when the player's own row appears.</summary>
    public SceneObject GoodNews { get; set; } = null!;
    public SceneObject BadNews { get; set; } = null!;
    public StateSwitcher Switcher { get; set; } = null!;
    public StateSwitcher YouMark { get; set; } = null!;

    protected override void OnModelUpdate(
        IRoundResultPlayerInfoPresentationModel player,
        CompositeDisposable modelBindings
    )
    {
        PlayerName.SetBinding(player.Name);
        Portrait.LoadSpriteByPath(player.PortraitPath);
        // Set for both outcomes, because the same row may show a player who passed in one round
        // and one who didn't in the next.
        Portrait.IsGrey = !player.IsPlayerPassed;
        Passed.Active = player.IsPlayerPassed;
        if (player.IsPlayerPassed)
            Animation.PlayPassed();
        else
            Animation.PlayLoose();
        Switcher.SwitchState(player.State);
        LocalPlayerMark.Active = player.IsLocalPlayer;
        // Both are off on other players' rows, so a board plays the news only for the local
        // player.
        GoodNews.Active = player is { IsLocalPlayer: true, IsPlayerPassed: true };
        BadNews.Active = player is { IsLocalPlayer: true, IsPlayerPassed: false };
        // Only the player's own row has a state for this mark. On other rows the switcher is left
        // alone.
        if (player.IsLocalPlayer)
            YouMark.SwitchState(player.YouMarkStateState);
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        // Rows are shown before they are filled, and would first tell the news of an earlier round.
        GoodNews.Active = BadNews.Active = false;
    }
}

public sealed class TeamNameLabelControl : BaseControl<ITeamNameLabelPresentationModel>
{
    public Graphic[] Colors { get; set; } = [];
    public PexaTextWrapper Title { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        // The colour is read once, when the label is bound, and goes to all the listed graphics
        // alike.
        foreach (var graphic in Colors)
            graphic.Color = Model.Color;
        Title.SetAlias(Model.Name);
    }
}
