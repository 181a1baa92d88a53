namespace Pexa.Meta.Presenters.Common;

/// <summary>
/// Shows the picture of a key, and what the key does. A path such as "cap:Esc" is drawn as a key cap with that text,
/// so that any key can be shown.
/// </summary>
public sealed class PromptButtonControl : PoolableBaseControl<IPromptButtonPresentationModel>
{
    public ExtendedImage KeyImage { get; set; } = null!;
    public SceneObject Cap { get; set; } = null!;
    public Label CapText { get; set; } = null!;
    public LabelControl? Meaning { get; set; }

    /// <summary>Shown if the key must be held.</summary>
    public SceneObject? HoldRing { get; set; }
    public Image? HoldProgress { get; set; }

    protected override void OnModelUpdate(IPromptButtonPresentationModel model, CompositeDisposable modelBindings)
    {
        modelBindings.Add(model.PromptIcon.Subscribe(Show));
        if (Meaning != null)
            modelBindings.Add(model.Label.Subscribe(Meaning.SetBindingAndSetActive));
        if (HoldRing != null)
            modelBindings.Add(model.IsContinuous.Subscribe(isHeld => HoldRing.Active = isHeld));
        if (HoldProgress != null)
            modelBindings.Add(model.ContinuousProgress.Subscribe(share => HoldProgress.FillAmount = share));
    }

    void Show(string? path)
    {
        Cap.Active = path?.StartsWith(KeyCodeIconsConfig.KeyCap, StringComparison.Ordinal) == true;
        KeyImage.LoadSpriteByPathAndActive(Cap.Active ? null : path);
        if (Cap.Active)
            CapText.Set(path.AsSpan(KeyCodeIconsConfig.KeyCap.Length));
    }
}
