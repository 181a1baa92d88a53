/*
 * Represents one language in the settings list. Click only raises OnClick, and SetHighlighted only
 * changes the highlight, so whoever owns the list has to subscribe, apply the language and move
 * the highlight.
 */
namespace Pexa.Meta.PresentationModels;

/// <summary>A language in the list from which the player selects one.</summary>
public interface ILanguageElementPresentationModel : IPoolablePresentationModel, IHighlightablePresentationModel
{
    ILabelModel LanguageLabel { get; }
    void Click();
    IObservable<Unit> OnClick { get; }
    ExtSystemLanguage Language { get; }

    PoolableComponentType IPoolablePresentationModel.Type => PoolableComponentType.SettingsLanguageElement;
}

public sealed class LanguageElementPresentationPresentationModel(ExtSystemLanguage language)
    : ILanguageElementPresentationModel
{
    readonly ReactiveEvent<Unit> _onClick = new();
    readonly ReactiveProperty<bool> _isHighlighted = new();

    public ExtSystemLanguage Language => language;
    /// <summary>
    /// Created on first read and then reused, with the name of the enum member as its alias.
    /// </summary>
    public ILabelModel LanguageLabel => field ??= LabelModel.Alias(language.ToString());
    public IObservable<Unit> OnClick => _onClick;
    public IObservable<bool> IsHighlighted => _isHighlighted;

    public void Click() => _onClick.Raise();

    public void SetHighlighted(bool highlighted) => _isHighlighted.Value = highlighted;
}
