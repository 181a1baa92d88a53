/*
 * Applies the wording, font, alignment or size of a named state to labels. The holders all use the
 * activity check of ComponentStatesHolder, so a label on an inactive object is skipped unless
 * ForceChangeState is set, and keeps its previous values until a later switch reaches it.
 */
namespace Kestro.UI.StateSwitcher;

// States that set the text, font and alignment of a label.

public sealed class TextStatesComponent : StatesComponent<TextStatesHolder>;

public sealed class TextStatesHolder : ComponentStatesHolder<Label, string, TextState>;

public sealed class TextState : AbstractState<Label, string>
{
    public override void Apply(Label target) => target.Text = Value;
}

public sealed class FontStatesComponent : StatesComponent<FontStatesHolder>;

public sealed class FontStatesHolder : ComponentStatesHolder<Label, TextFont?, FontState>;

public sealed class FontState : AbstractState<Label, TextFont?>
{
    public override void Apply(Label target) => target.Font = Value;
}

public sealed class TextAlignmentStatesComponent : StatesComponent<TextAlignmentStatesHolder>;

public sealed class TextAlignmentStatesHolder : ComponentStatesHolder<Label, Alignment, TextAlignmentState>;

public sealed class TextAlignmentState : AbstractState<Label, Alignment>
{
    public override void Apply(Label target) => target.Alignment = Value;
}

public sealed class TextFontDataStatesComponent : StatesComponent<TextFontDataStatesHolder>;

public sealed class TextFontDataStatesHolder
    : ComponentStatesHolder<Label, TextFontDataState.TextFontDataSettings, TextFontDataState>;

public sealed class TextFontDataState : AbstractState<Label, TextFontDataState.TextFontDataSettings>
{
    public sealed record TextFontDataSettings(bool BestFit, int MinSize, int MaxSize, int FontSize);

    public override void Apply(Label target)
    {
        // With BestFit, limits of 10 and 30 give MinSize 10 and Size 30, and FontSize is ignored.
        // Without it, FontSize 20 gives MinSize 0 and Size 20, which also clears the minimum left
        // by an earlier state.
        target.MinSize = Value.BestFit ? Value.MinSize : 0;
        target.Size = Value.BestFit ? Value.MaxSize : Value.FontSize;
    }
}
