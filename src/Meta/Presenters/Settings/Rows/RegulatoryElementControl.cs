namespace Pexa.Meta.Presenters.Settings;

/// <summary>
/// Base of the rows in the settings. A row has a name, a frame, and keys that belong to it while it is selected.
/// </summary>
public abstract class RegulatoryElementControl<T> : PoolableBaseControl<T>
    where T : RegulatoryElementPresentationModel
{
    IVirtualPromptButtonFactory _prompts = null!;
    IMetaAudioPlayer _audio = null!;

    public LabelControl Caption { get; set; } = null!;
    public SelectionControl SelectionControl { get; set; } = null!;
    public PromptButtonsSwitcher PromptButtonsSwitcher { get; set; } = null!;

    public void SetDependency(IVirtualPromptButtonFactory prompts, IMetaAudioPlayer audio)
    {
        _prompts = prompts;
        _audio = audio;
    }

    protected sealed override void OnModelUpdate(T model, CompositeDisposable modelBindings)
    {
        Caption.SetBindingAndSetActive(model.NameLabel);
        SelectionControl.SetBinding(model.HighlightModel);
        Bind(model, modelBindings);
        modelBindings.Add(model.HighlightModel.OnSelection.Subscribe(PromptButtonsSwitcher.Switch));
    }

    protected abstract void Bind(T model, CompositeDisposable bindings);

    protected void Play(string sound) => _audio.PlayOneShotSound(Hash128.Of(sound));

    /// <summary>Clicks higher whenever the value rises or is switched on, and lower when it falls.</summary>
    protected IDisposable ClickAtChanges() =>
        PoolableModel.ReactiveValue.Pairwise().Subscribe(value => Play(value.New > value.Old ? "ui/up" : "ui/down"));

    protected IObservable<Vector2> WhileSelected(
        UiKeyCommand key,
        bool repeatOnHold = false,
        ClickSoundType? sound = null
    ) =>
        PoolableModel
            .HighlightModel.OnSelection.DistinctUntilChanged()
            .Select(isSelected =>
                isSelected
                    ? _prompts.Create(key, repeatOnHold, Object, clickSoundType: sound).OnClick()
                    : Observable.Never<Vector2>()
            )
            .Switch();
}
