using System.Globalization;
using Engine.Entities;
using Pexa.Meta.Models;
using Pexa.Meta.Platform.Localization;

namespace Pexa.Meta.PresentationModels;

/// <summary>A text that a model gives to a view: either an alias, which the view looks up in
/// the current language, or a literal.</summary>
public interface ILabelModel
{
    string? LabelValue { get; }
    bool IsAlias { get; }

    /// <summary>Arguments for the placeholders {0}, {1} and so on.</summary>
    string[]? Args { get; }

    /// <summary>Null keeps the view's own colour.</summary>
    Color? LabelColor { get; }

    /// <summary>The text to show when <see cref="LabelValue"/> is empty.</summary>
    FixedString128 FixedValue { get; }
}

/// <summary>A label that never changes. To show another text, publish a new label.</summary>
public class LabelModel(
    string? labelValue,
    bool isAlias,
    Color? labelColor,
    string[]? args,
    string? style = null,
    bool isHidden = false
) : ILabelModel
{
    public LabelModel(string? labelValue, bool isAlias, string[]? args = null)
        : this(labelValue, isAlias, null, args) { }

    public LabelModel(FixedString128 labelValue, bool isAlias, Color? labelColor, string[]? args)
        : this(null, isAlias, labelColor, args, style: null) => FixedValue = labelValue;

    public LabelModel(int value)
        : this(new FixedString128(value.ToString(CultureInfo.InvariantCulture)), false, null, null) { }

    public LabelModel(LabelJsModel jsModel, bool isAlias)
        : this(jsModel.Alias, isAlias, jsModel.Color, null) { }

    public static LabelModel Default => Literal("");

    public string? LabelValue => labelValue;
    public FixedString128 FixedValue { get; }
    public bool IsAlias => isAlias;
    public string[]? Args => args;
    public string? Style => style;
    public bool IsHidden => isHidden;
    public Color? LabelColor => labelColor;

    public static LabelModel Alias(string alias, params string[] args) =>
        new(alias, true, args.Length > 0 ? args : null);

    public static LabelModel Literal(string text) => new(text, false);

    /// <summary>Creates the label for a text from the rule scripts. Its placeholders are translated at once, and don't
    /// follow a later change of the language.</summary>
    public static LabelModel? FromLabelWithPlaceholderModel(
        LabelWithPlaceholderModel? model,
        ILocalizationProvider localizationProvider,
        Color? labelColor = null
    ) =>
        model == null
            ? null
            : new(
                model.Value,
                model.IsAlias,
                labelColor,
                localizationProvider.GetPlaceholderArguments(model.Placeholder)
            );
}

public static class LabelText
{
    /// <summary>Returns the text that a view shows. If its placeholders don't fit the arguments, that is logged once
    /// and the text is returned unformatted.</summary>
    public static string Resolve(this ILabelModel label, ILocalizationProvider localization)
    {
        var value = string.IsNullOrEmpty(label.LabelValue) ? label.FixedValue.Text : label.LabelValue;
        var text = label.IsAlias && value.Length > 0 ? localization.Get(value).Value : value;
        if (label.Args is not { Length: > 0 } args)
            return text;
        try
        {
            return string.Format(CultureInfo.InvariantCulture, text, args);
        }
        catch (FormatException)
        {
            Log.Once(LogLevel.Warning, $"The text '{value}' does not fit its {args.Length} arguments.");
            return text;
        }
    }
}
