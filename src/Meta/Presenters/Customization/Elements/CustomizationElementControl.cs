/*
 * Draws one style option in a pooled cell, with its shader finish in a nested control. Most of the
 * look is copied from the model once per binding, while the worn mark follows an observable and
 * clicks go back to the model. Since a cell is reused for other models, whatever isn't written
 * here keeps its value from the previous one.
 */
namespace Pexa.Meta.Presenters.Modules.Customization;

/// <summary>One option for a hero's style: a colour, the number of a grade, a shader, or none.</summary>
public sealed class CustomizationElementControl : PoolableBaseControl<ICustomizationElementPresentationModel>
{
    [States(typeof(CustomizationElementState))]
    public StateSwitcher Switcher { get; set; } = null!;
    public Button Button { get; set; } = null!;
    public Graphic Paint { get; set; } = null!;
    public PexaTextWrapper Number { get; set; } = null!;
    public CustomizationElementShaderContainerControl Finish { get; set; } = null!;
    public SceneObject Worn { get; set; } = null!;
    public SceneObject Lock { get; set; } = null!;
    public SelectionControl? Highlight { get; set; }

    protected override void OnModelUpdate(
        ICustomizationElementPresentationModel model,
        CompositeDisposable modelBindings
    )
    {
        // Paint and Number are written only in the state that uses them. A new state that shows
        // either of them must write it here as well, or the cell keeps the colour or text of an
        // earlier model.
        if (model.State == CustomizationElementState.Color)
            Paint.Color = model.Color;
        if (model.State == CustomizationElementState.Text)
            Number.SetFixedString(model.LabelText);
        Finish.SetBindingAndSetActive(model.ShaderContainerPresentationModel);
        Switcher.SwitchState(model.State);
        Highlight?.SetBinding(model.HighlightModel);
        // Read once, unlike Selected below: a change of Locked shows only after the model is bound
        // again.
        Lock.Active = model.Locked;
        modelBindings.Add(model.Selected.Subscribe(isWorn => Worn.Active = isWorn));
        modelBindings.Add(Button.Clicked.Subscribe(_ => model.Click()));
    }
}

public sealed class CustomizationElementShaderContainerControl : BaseControl<CustomizationElementShaderSettings>
{
    public ExtendedImage Image { get; set; } = null!;
    public GradientEffect Gradient { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        Gradient.Enabled = Model.State == CustomizationElementShaderState.Gradient;
        // A null gradient leaves the effect's present one in place; whether the effect is drawn
        // depends on State alone.
        if (Model.Gradient != null)
            Gradient.Gradient = Model.Gradient;
        Image.Color = Model.Color;
        Image.LoadSpriteByPath(Model.Image);
    }
}
