/*
 * Provides label models for more than a plain text: links, a coloured background, a title with a
 * description, and a name with its value. The link label turns a view's call into an event that
 * carries the URL. The named value works the other way: its owner pushes whole new labels, and
 * views receive them through the two observables.
 */
namespace Pexa.Meta.PresentationModels;

/// <summary>A text with links. The view reports clicks on them, the owner opens them.</summary>
public interface ILabelWithUrlModel : ILabelModel
{
    IObservable<string> OnClickUrl { get; }
    void ClickUrl(string url);
}

public sealed class LabelWithUrlModel(
    string? labelValue,
    bool isAlias,
    Color? labelColor,
    string[]? args,
    string? style = null,
    bool isHidden = false
) : LabelModel(labelValue, isAlias, labelColor, args, style, isHidden), ILabelWithUrlModel
{
    readonly ReactiveEvent<string> _onClickUrl = new();

    /// <summary>
    /// Leaves the colour null, which keeps the view's own.
    /// </summary>
    public LabelWithUrlModel(string? labelValue, bool isAlias, string[]? args = null)
        : this(labelValue, isAlias, null, args) { }

    public IObservable<string> OnClickUrl => _onClickUrl;

    public void ClickUrl(string url) => _onClickUrl.Raise(url);
}

public sealed record LabelWithBgModel(Color BgColor, bool ChangeBgAlpha, ILabelModel LabelModel);

public interface IDescriptionLabelModel
{
    ILabelModel? Title { get; }
    ILabelModel Description { get; }
}

/// <summary>
/// The title is optional, the description is required.
/// </summary>
public sealed record DescriptionLabelModel(ILabelModel? Title, ILabelModel Description) : IDescriptionLabelModel;

/// <summary>A row of statistics: a name and its value.</summary>
public interface INamedValuePresentationModel
{
    IObservable<ILabelModel?> Name { get; }
    IObservable<ILabelModel?> Value { get; }
}

public sealed class NamedValuePresentationModel(ILabelModel? name = null, ILabelModel? value = null)
    : INamedValuePresentationModel
{
    /// <summary>
    /// A reactive property hands its current label to each new subscriber, so a view that binds
    /// late still gets the latest one.
    /// </summary>
    readonly ReactiveProperty<ILabelModel?> _name = new(name);
    readonly ReactiveProperty<ILabelModel?> _value = new(value);

    public IObservable<ILabelModel?> Name => _name;
    public IObservable<ILabelModel?> Value => _value;

    public void UpdateNameModel(ILabelModel? label) => _name.Value = label;

    public void UpdateValueModel(ILabelModel? label) => _value.Value = label;
}
