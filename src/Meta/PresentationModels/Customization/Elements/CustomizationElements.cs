/*
 * Models the swatches from which a hero's style is chosen. The base class holds the selection,
 * highlight and click events, and each subclass sets a State and supplies the one value that goes
 * with it. A click and a selection are separate: Click only reports, and the element becomes
 * selected when SetSelect or Select is called. An owner has to dispose the elements, as they hold
 * reactive state.
 */
namespace Pexa.Meta.PresentationModels;

/// <summary>What a swatch shows.</summary>
public enum CustomizationElementState
{
    /// <summary>Nothing: the choice of no shader.</summary>
    Default,
    /// <summary>
    /// LabelText carries the content.
    /// </summary>
    Text,
    /// <summary>
    /// The Color property carries the content.
    /// </summary>
    Color,
    /// <summary>
    /// ShaderContainerPresentationModel carries the content.
    /// </summary>
    Shader,
}

public interface IHighlightContainer
{
    /// <summary>Hovered while the element is the one that keys or a pad have moved to.</summary>
    ISelectionPresentationModel HighlightModel { get; }
}

/// <summary>A choice for a hero's style, such as a hair colour. It is selected while the hero wears it.</summary>
public interface ICustomizationElementPresentationModel
    : IPoolablePresentationModel,
        ISelectableModel,
        IHighlightContainer,
        IDisposable
{
    CustomizationElementState State { get; }
    Color Color { get; }
    string? LabelText { get; }
    IReadOnlyReactiveProperty<bool> Selected { get; }
    CustomizationElementShaderSettings? ShaderContainerPresentationModel { get; }
    /// <summary>
    /// Only informs: Click and SetSelect behave the same on a locked element.
    /// </summary>
    bool Locked { get; }
    IObservable<Unit> OnClick { get; }

    /// <summary>Selects this element and deselects the others in its list.</summary>
    void SetSelect();
    void Click();
}

/// <summary>
/// The content properties return default or null here, so a subclass overrides just the one that
/// its State calls for, and a view should check State before reading them.
/// </summary>
public abstract class BaseCustomizationElementPresentationModel(bool locked = false)
    : ICustomizationElementPresentationModel
{
    readonly ReactiveEvent<Unit> _onSelect = new();
    readonly ReactiveEvent<Unit> _onClick = new();
    readonly ReactiveProperty<bool> _selected = new();
    readonly SelectionPresentationModel _highlight = new();

    public PoolableComponentType Type => PoolableComponentType.CustomizationElement;
    public abstract CustomizationElementState State { get; }
    public virtual Color Color => default;
    public virtual string? LabelText => null;
    public virtual CustomizationElementShaderSettings? ShaderContainerPresentationModel => null;
    public bool Locked => locked;
    public IReadOnlyReactiveProperty<bool> Selected => _selected;
    public IObservable<Unit> OnSelect => _onSelect;
    public IObservable<Unit> OnClick => _onClick;
    public ISelectionPresentationModel HighlightModel => _highlight;

    /// <summary>
    /// Raises the event before setting the flag, so a listener that deselects the whole list, this
    /// element included, still leaves this one selected at the end.
    /// </summary>
    public void SetSelect()
    {
        _onSelect.Raise();
        Select();
    }

    /// <summary>
    /// Sets the flag without raising OnSelect, so the other elements in the list aren't told. Use
    /// SetSelect to have them deselected.
    /// </summary>
    public void Select() => _selected.Value = true;

    public void Deselect() => _selected.Value = false;

    /// <summary>
    /// Leaves Selected as it is; the subscriber of OnClick decides what follows.
    /// </summary>
    public void Click() => _onClick.Raise();

    /// <summary>
    /// Ends the selected and highlight state, so the element shouldn't be selected or deselected
    /// afterwards.
    /// </summary>
    public void Dispose()
    {
        _selected.Dispose();
        _highlight.Dispose();
    }
}

/// <summary>
/// Overrides no content, so its label and shader settings are null and its colour is the default
/// value.
/// </summary>
public sealed class DefaultCustomizationElementPresentationModel : BaseCustomizationElementPresentationModel
{
    public override CustomizationElementState State => CustomizationElementState.Default;
}

/// <summary>
/// Shows the bare number, so grade 3 reads "3" and isn't translated.
/// </summary>
public sealed class TextCustomizationElementPresentationModel(int number) : BaseCustomizationElementPresentationModel
{
    public override CustomizationElementState State => CustomizationElementState.Text;
    public override string LabelText => $"{number}";
}

public sealed class ColorCustomizationElementPresentationModel(Color color) : BaseCustomizationElementPresentationModel
{
    public override CustomizationElementState State => CustomizationElementState.Color;
    public override Color Color => color;
}

/// <summary>
/// The only element here that passes a lock on to the base class; the others keep the default,
/// which is unlocked.
/// </summary>
public sealed class ShaderCustomizationElementPresentationModel(
    CustomizationElementShaderSettings settings,
    bool locked
) : BaseCustomizationElementPresentationModel(locked)
{
    public override CustomizationElementState State => CustomizationElementState.Shader;
    public override CustomizationElementShaderSettings ShaderContainerPresentationModel => settings;
}
