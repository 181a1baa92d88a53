using System.Reactive;
using Engine.Reactive;
using Kestro.Networking.Proto;
using Pexa.Meta.Network;
using Pexa.Meta.Platform.MetaInputService;

namespace Pexa.Meta.PresentationModels;

/// <summary>One save that the player may go on with.</summary>
public sealed class PlayerProgressLabelPresentationModel(AccountPlateData plate)
    : IPoolablePresentationModel,
        ISelectableModel
{
    const string QUORL_ID = "<font-weight=900>QUORL <color=#FF961F>ID</color></font-weight>";
    const string GUEST_PROGRESS_ALIAS = "progress_type_guest";

    public PoolableComponentType Type => PoolableComponentType.PlayerProgressLabel;
    public string Name => plate.ShortPlayer.DisplayName;
    public int StylePoints => plate.ShortPlayer.StylePoints;
    public ILabelModel LevelLabel => LabelModel.Alias("progress_level", $"{plate.ShortPlayer.OrtellPathLevel}");

    /// <summary>The hero that was played last; an older server doesn't tell.</summary>
    public string? HeroPicture =>
        plate.ShortPlayer is { HeroId: > 0 } player ? $"hero/{player.HeroId}/{player.HeroSkinId}" : null;

    public ILabelModel LastPlayedLabel =>
        plate.ShortPlayer.DaysSincePlayed is > 0 and var days
            ? LabelModel.Alias("progress_played_days_ago", $"{days}")
            : LabelModel.Alias("progress_played_today");

    public bool IsGuest => plate.AuthType != AuthType.Quorl;
    public ILabelModel LoginTypeLabel =>
        IsGuest ? LabelModel.Alias(GUEST_PROGRESS_ALIAS) : LabelModel.Literal(QUORL_ID);
    public ISelectionPresentationModel SelectionModel { get; } = new SelectionPresentationModel();
    public IObservable<Unit> OnSelect => SelectionModel.OnSelect;

    public void Select() => SelectionModel.Select();

    public void Deselect() => SelectionModel.Deselect();
}

/// <summary>Asks which of several saves to keep. None is chosen for him.</summary>
public sealed class ChoosePlayerProgressDialogData : DialogData
{
    readonly ReactiveEvent<AccountPlateData> _onConfirm = new();
    readonly ReactiveEvent<Unit> _onCancel = new();
    readonly IReadOnlyList<AccountPlateData> _secondaryPlayers;
    readonly List<PlayerProgressLabelPresentationModel> _labels;
    readonly ButtonModel _continue = new(LabelModel.Alias("continue"), UiKeyCommand.Continue, ButtonState.Inactive);
    bool _isAnswered;

    public ChoosePlayerProgressDialogData(
        AccountPlateData primaryPlayer,
        IReadOnlyList<AccountPlateData> secondaryPlayers
    )
        : base(backgroundClose: true)
    {
        PrimaryPlayer = primaryPlayer;
        _secondaryPlayers = secondaryPlayers;
        _labels = [.. secondaryPlayers.Select(plate => new PlayerProgressLabelPresentationModel(plate))];
        Collection = new SelectableCollectionModel(_labels).AddTo(this);
        _labels
            .Select(label => label.OnSelect)
            .Merge()
            .Subscribe(_ => _continue.SwitchState(nameof(ButtonState.Yellow)))
            .AddTo(this);
        _continue.OnClick.Where(_ => Chosen >= 0).Subscribe(_ => Confirm()).AddTo(this);
        CancelButton.OnClick.Subscribe(_ => Close()).AddTo(this);
    }

    public override DialogType DialogType => DialogType.ChoosePlayerProgressPopup;

    /// <summary>Who is logged in now.</summary>
    public AccountPlateData PrimaryPlayer { get; }
    public SelectableCollectionModel Collection { get; }
    public IButtonModel ContinueButton => _continue;
    public IButtonModel CancelButton { get; } = new ButtonModel(UiKeyCommand.Back, "cancel");

    /// <summary>A guest's save is lost when another is chosen.</summary>
    public bool ShowHint => _labels.Any(label => label.IsGuest);
    public IObservable<AccountPlateData> OnConfirm => _onConfirm;

    /// <summary>However it was closed without a choice: the start of the game waits for one or the other.</summary>
    public IObservable<Unit> OnCancel => _onCancel;

    int Chosen => _labels.FindIndex(label => label == Collection.Selected);

    public override void Close()
    {
        if (!_isAnswered)
        {
            _isAnswered = true;
            _onCancel.Raise();
        }
        base.Close();
    }

    /// <summary>Closes it because the question is no longer open.</summary>
    public void Withdraw()
    {
        if (_isAnswered)
            return;
        _isAnswered = true;
        Close();
    }

    void Confirm()
    {
        _isAnswered = true;
        _onConfirm.Raise(_secondaryPlayers[Chosen]);
        Close();
    }
}
