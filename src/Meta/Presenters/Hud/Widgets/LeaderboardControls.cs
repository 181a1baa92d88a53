/*
 * Shows the leaderboard and its rows. The panel passes the list of players to a collection and
 * follows the open state, while each pooled row binds one player's place, name and score. Since a
 * row object can serve one player after another, a binding sets again whatever the last one may
 * have changed, including the text colours. Rows with a layout group are arranged once their parts
 * are filled, and again on each update of the model.
 */
using Engine.Audio;

namespace Pexa.Meta.Presenters.Hud;

public sealed class CoreLeaderboardPanelControl : BaseControl<ICoreLeaderboardPanelPresentationModel>
{
    public CommonCollectionControl Players { get; set; } = null!;
    public StateSwitcher Switcher { get; set; } = null!;
    public SceneObject[] MobileControls { get; set; } = [];
    public SceneObject Background { get; set; } = null!;

    /// <summary>Played when the player opens the board, but not when it is there from the start.</summary>
    public SoundEmitter Sound { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        modelBindings.Add(Model.Players.Subscribe(Players.SetBinding));
        modelBindings.Add(Model.State.Subscribe(state => Switcher.SwitchState(state)));
        // Skip(1) drops the state that is delivered on subscribing, so only a later change to open
        // is heard.
        modelBindings.Add(
            Model
                .State.Skip(1)
                .Where(state => state == CoreLeaderboardPanelPresentationModel.OPEN_STATE)
                .Subscribe(_ => Sound.Play())
        );
        modelBindings.Add(
            Model.ShowMobileControls.Subscribe(isShown =>
            {
                foreach (var control in MobileControls)
                    control.Active = isShown;
            })
        );
        Background.Active = Model.ShowBackground;
    }
}

public sealed class LeaderboardPlayerLabelControl : PoolableBaseControl<ILeaderboardPlayerLabelPresentationModel>
{
    /// <summary>
    /// Colour of the first text before any team colour was put on it. It is kept for the life of
    /// the row, because afterwards the texts may hold an earlier player's colour.
    /// </summary>
    Color? _plainColor;

    public PexaTextWrapper Place { get; set; } = null!;
    public PexaTextWrapper Score { get; set; } = null!;
    public LabelControl PlayerName { get; set; } = null!;
    public SceneObject LocalPlayerMark { get; set; } = null!;
    public SceneObject LocalPlayerHighlight { get; set; } = null!;
    public StateSwitcher Switcher { get; set; } = null!;

    /// <summary>Texts that take the colour of the player's team.</summary>
    public Label[] ColoredTexts { get; set; } = [];

    /// <summary>Arranges the parts of the row side by side. Without it they stay where the template has them.</summary>
    public LeaderboardPlayerHorizontalLayoutGroup? HorizontalLayout { get; set; }

    protected override void OnModelUpdate(
        ILeaderboardPlayerLabelPresentationModel row,
        CompositeDisposable modelBindings
    )
    {
        modelBindings.Add(row.State.Subscribe(state => Switcher.SwitchState(state)));
        modelBindings.Add(row.Place.Subscribe(rank => Place.Set(rank)));
        PlayerName.SetBinding(row.NameLabel);
        // A model without a score stream hides the text, and there is then nothing to subscribe
        // to.
        Score.Object.Active = row.Score != null;
        if (row.Score != null)
            modelBindings.Add(row.Score.Subscribe(ShowScore));
        LocalPlayerMark.Active = row.LocalPlayer;
        LocalPlayerHighlight.Active = row.LocalPlayer;
        foreach (var text in ColoredTexts)
        {
            _plainColor ??= text.Color;
            // A player without a colour gets the remembered one, which removes the tint of the
            // row's previous player.
            text.Color = row.Color ?? _plainColor.Value;
        }

        if (HorizontalLayout is not { } layout)
            return;
        modelBindings.Add(row.OnUpdate.Subscribe(_ => layout.Refresh()));
        // Comes last because the layout measures texts and skips inactive parts, both of which are
        // settled above.
        layout.Refresh();
    }

    void ShowScore(int score)
    {
        // The maximum is added only if the model asks for it and it is above zero: a score of 3
        // with a maximum of 10 gives "3 / 10", with a maximum of 0 just "3".
        if (PoolableModel is not { ShowMaxScore: true, MaxScore: > 0 and var max })
        {
            Score.Set(score);
            return;
        }
        // Formatted on the stack, so that no string is created for each change. An int takes up to
        // 11 characters and the separator 3, which leaves 18 for the maximum.
        Span<char> text = stackalloc char[32];
        text.TryWrite(CultureInfo.InvariantCulture, $"{score} / {max}", out var length);
        Score.Set(text[..length]);
    }
}
