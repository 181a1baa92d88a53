using System.Reactive;
using Engine.Reactive;
using Kestro.Networking.Proto;
using Pexa.Meta.Network;
using Pexa.Meta.Platform.MetaInputService;

namespace Pexa.Meta.PresentationModels;

/// <summary>A save in the list of those that the player may continue with.</summary>
public sealed class PlayerProgressLabelPresentationModel(AccountPlateData plate)
    : IPoolablePresentationModel,
        ISelectableModel
{
    const string QUORL_ID = "<font-weight=900>QUORL <color=#FF961F>ID</color></font-weight>";
    const string GUEST_PROGRESS_ALIAS = "progress_type_guest";

    public PoolableComponentType Type => PoolableComponentType.PlayerProgressLabel;
    public string Name => plate.ShortPlayer.DisplayName;
    public int StylePoints => plate.ShortPlayer.StylePoints;
    public bool IsGuest => plate.AuthType != AuthType.Quorl;
    public ILabelModel LoginTypeLabel =>
        IsGuest ? LabelModel.Alias(GUEST_PROGRESS_ALIAS) : LabelModel.Literal(QUORL_ID);
    public ISelectionPresentationModel SelectionModel { get; } = new SelectionPresentationModel();
    public IObservable<Unit> OnSelect => SelectionModel.OnSelect;

    public void Select() => SelectionModel.Select();

    public void Deselect() => SelectionModel.Deselect();
}

/// <summary>Asks the player which of several saves to keep. None is selected at first.</summary>
public sealed class ChoosePlayerProgressDialogData : DialogData
{
    readonly ReactiveEvent<AccountPlateData> _onConfirm = new();
    readonly ReactiveEvent<Unit> _onCancel = new();
    readonly IReadOnlyList<AccountPlateData> _secondaryPlayers;
    readonly List<PlayerProgressLabelPresentationModel> _labels;
    readonly ButtonModel _continue = new(LabelModel.Alias("continue"), UiKeyCommand.Continue, ButtonState.Yellow);
    readonly ReactiveProperty<IButtonModel> _continueButton = new(
        new ButtonModel(LabelModel.Alias("continue"), UiKeyCommand.Empty, ButtonState.Inactive)
    );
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
        _labels.Select(label => label.OnSelect).Merge().Subscribe(_ => _continueButton.Value = _continue).AddTo(this);
        _continue.OnClick.Subscribe(_ => Confirm()).AddTo(this);
        CancelButton.OnClick.Subscribe(_ => Close()).AddTo(this);
    }

    public override DialogType DialogType => DialogType.ChoosePlayerProgressPopup;

    /// <summary>The account that is logged in now.</summary>
    public AccountPlateData PrimaryPlayer { get; }
    public SelectableCollectionModel Collection { get; }

    /// <summary>Until a save is selected, a grey button that has no key and does nothing.</summary>
    public IReadOnlyReactiveProperty<IButtonModel> ContinueButton => _continueButton;
    public IButtonModel CancelButton { get; } = new ButtonModel(UiKeyCommand.Back, "cancel");

    /// <summary>True if a guest's save is in the list. The hint warns that it
    /// is lost when another save is chosen.</summary>
    public bool ShowHint => _labels.Any(label => label.IsGuest);
    public IObservable<AccountPlateData> OnConfirm => _onConfirm;

    /// <summary>Raised whenever the dialog closes without a choice. The start of the game waits
    /// for this or <see cref="OnConfirm"/>.</summary>
    public IObservable<Unit> OnCancel => _onCancel;

    int SelectedIndex => _labels.FindIndex(label => label == Collection.Selected);

    public override void Close()
    {
        if (!_isAnswered)
        {
            _isAnswered = true;
            _onCancel.Raise();
        }
        base.Close();
    }

    /// <summary>Closes the dialog without raising <see cref="OnCancel"/>, because the
    /// question no longer needs an answer.</summary>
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
        _onConfirm.Raise(_secondaryPlayers[SelectedIndex]);
        Close();
    }
}
