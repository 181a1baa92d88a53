namespace Pexa.Meta.PresentationModels;

public interface IResetSettings
{
    /// <summary>Restores the defaults.</summary>
    void ResetSettings();
}

/// <summary>
/// A section of the settings, which has a tab of its own. The settings screen offers all sections that are bound in its
/// container.
/// </summary>
public interface ISettingSectionPresentationModel
{
    SettingSection Type { get; }
    IReadOnlyReactiveProperty<int> SelectedElementIndex { get; }

    /// <summary>The description of the selected row; null if it has none.</summary>
    IObservable<IDescriptionLabelModel?> SettingsDescriptionLabel { get; }

    IObservable<Unit> OnRebuild { get; }

    /// <summary>Creates the rows of the section anew. They are valid until the disposables are disposed.</summary>
    IReadOnlyList<IPoolablePresentationModel> GetElements(ICollection<IDisposable> disposables);

    void SelectFirst();
    void SelectNext();
    void SelectPrev();

    /// <summary>Restores the defaults of the section, if the player confirms it.</summary>
    void ResetSettings();
}

public abstract class BaseSettingPresentationModel(IDialogDataQueue dataQueue, IResetSettings resetSettings)
    : ISettingSectionPresentationModel,
        IDisposable
{
    const string RESET_HEADER = "reset_popup_title";
    const string RESET_DESCRIPTION = "reset_popup_description";
    const string BUTTON_RESET = "reset";

    readonly RegulatoryElementsNavigator _navigator = new();
    readonly ReactiveEvent<Unit> _onRebuild = new();
    MessagePopupData? _openPopup;
    IReadOnlyDictionary<int, IDescriptionLabelModel>? _descriptions;

    public abstract SettingSection Type { get; }
    public IReadOnlyReactiveProperty<int> SelectedElementIndex => _navigator.SelectedElementIndex;
    public IObservable<IDescriptionLabelModel?> SettingsDescriptionLabel =>
        SelectedElementIndex.Select(index => _descriptions?.GetValueOrDefault(index));
    public IObservable<Unit> OnRebuild => _onRebuild;

    protected IDialogDataQueue DataQueue => dataQueue;
    protected virtual string ResetDescription => RESET_DESCRIPTION;

    public IReadOnlyList<IPoolablePresentationModel> GetElements(ICollection<IDisposable> disposables)
    {
        _navigator.ClearRegulatoryElements();
        var rows = new SettingsBuilder(disposables);
        rows.Keep(Disposable.Create(_navigator.ClearRegulatoryElements));
        AddRows(rows);
        _descriptions = rows.Descriptions;
        _navigator.AddElementsRange(rows.Elements);
        return rows.Elements;
    }

    public void SelectFirst() => _navigator.SelectFirst();

    public void SelectNext() => _navigator.SelectNext();

    public void SelectPrev() => _navigator.SelectPrev();

    public void ResetSettings() => AskToReset(ResetDescription, OnResetConfirmed);

    protected void AskToReset(string descriptionAlias, Action onConfirmed)
    {
        var reset = ButtonPresentationModel.Primary(BUTTON_RESET);
        var popup = new MessagePopupData(
            LabelModel.Alias(RESET_HEADER),
            LabelModel.Alias(descriptionAlias),
            new PoolableButtonsPresentationModel(ButtonPresentationModel.CancelButton, reset),
            closeOnBackgroundClick: true
        );
        reset.OnClick.Take(1).Subscribe(_ => onConfirmed()).AddTo(popup);
        popup.OnClose.Subscribe(_ => _openPopup = null).AddTo(popup);
        _openPopup = popup;
        dataQueue.Enqueue(popup);
    }

    /// <summary>
    /// Closes the question about resetting too. The settings can be closed from outside, at the end of a round.
    /// </summary>
    public virtual void Dispose()
    {
        _openPopup?.Close();
        _navigator.Dispose();
    }

    protected abstract void AddRows(SettingsBuilder rows);

    protected void Rebuild() => _onRebuild.Raise();

    protected virtual void OnResetConfirmed()
    {
        resetSettings.ResetSettings();
        Rebuild();
    }
}
