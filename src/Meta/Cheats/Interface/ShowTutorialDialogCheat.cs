/*
 * Shows a tutorial dialog of one to three steps, made from the console's variables. Each step has
 * a text, a continue button, an optional speaker on either side and a background colour, and the
 * three sets of fields are laid out alike. Execute builds all three steps, cuts the array to the
 * wanted length and hands it to the dialog provider.
 */
using Pexa.Meta.Platform.MetaInputService;

namespace Pexa.Meta.Cheats;

[ExecutableCommand("Dialogs/ShowTutorialDialog")]
public sealed class ShowTutorialDialogCheat(ITutorialDialogProvider provider) : ConsoleCommand
{
    /// <summary>
    /// Values outside 1 to 3 aren't refused but moved to the nearest bound when the command runs.
    /// </summary>
    [Variable("Step Count")]
    public int StepCount = 3;

    /// <summary>
    /// The header starts the group of a step. The labels below it, such as "Flip X", repeat within
    /// and across the steps, so the order of the fields is what tells them apart.
    /// </summary>
    [Variable("Text 1", Header = "Step 1")]
    public string Text1 = "Step 1";

    [Variable("Is Alias")]
    public bool IsAlias1;

    /// <summary>
    /// An empty path leaves this side without a speaker, and the flip flag below it then has no
    /// effect.
    /// </summary>
    [Variable("Left Sprite Path")]
    public string LeftSprite1 = "hero_full/1";

    [Variable("Flip X")]
    public bool LeftSpriteIsFlippedX1;

    [Variable("Right Sprite Path")]
    public string RightSprite1 = "hero_full/4";

    [Variable("Flip X")]
    public bool RightSpriteIsFlippedX1;

    /// <summary>
    /// Passed on as text; its format isn't checked here.
    /// </summary>
    [Variable("Background Color")]
    public string BackgroundColor1 = "#000000";

    [Variable("Text 2", Header = "Step 2")]
    public string Text2 = "Step 2";

    [Variable("Is Alias")]
    public bool IsAlias2;

    [Variable("Left Sprite Path")]
    public string LeftSprite2 = "hero_full/2";

    [Variable("Flip X")]
    public bool LeftSpriteIsFlippedX2;

    [Variable("Right Sprite Path")]
    public string RightSprite2 = "hero_full/5";

    [Variable("Flip X")]
    public bool RightSpriteIsFlippedX2;

    [Variable("Background Color")]
    public string BackgroundColor2 = "#000000";

    [Variable("Text 3", Header = "Step 3")]
    public string Text3 = "Step 3";

    [Variable("Is Alias")]
    public bool IsAlias3;

    [Variable("Left Sprite Path")]
    public string LeftSprite3 = "hero_full/3";

    [Variable("Flip X")]
    public bool LeftSpriteIsFlippedX3;

    [Variable("Right Sprite Path")]
    public string RightSprite3 = "hero_full/6";

    [Variable("Flip X")]
    public bool RightSpriteIsFlippedX3;

    [Variable("Background Color")]
    public string BackgroundColor3 = "#000000";

    public override void Execute()
    {
        // A new field must be added to all three entries, because each one names its own numbered
        // variables.
        TutorialDialogData.StepData[] steps =
        [
            new(
                new LabelModel(Text1, IsAlias1),
                NextButton(),
                Speaker(LeftSprite1, LeftSpriteIsFlippedX1),
                Speaker(RightSprite1, RightSpriteIsFlippedX1),
                BackgroundColor1
            ),
            new(
                new LabelModel(Text2, IsAlias2),
                NextButton(),
                Speaker(LeftSprite2, LeftSpriteIsFlippedX2),
                Speaker(RightSprite2, RightSpriteIsFlippedX2),
                BackgroundColor2
            ),
            new(
                new LabelModel(Text3, IsAlias3),
                NextButton(),
                Speaker(LeftSprite3, LeftSpriteIsFlippedX3),
                Speaker(RightSprite3, RightSpriteIsFlippedX3),
                BackgroundColor3
            ),
        ];
        // Steps are taken from the front: a count of 2 gives steps 1 and 2, 0 gives step 1 alone,
        // and 7 gives all three. The lower bound of 1 keeps the dialog from having no steps.
        provider.ShowDialog(new TutorialDialogData(steps[..Math.Clamp(StepCount, 1, steps.Length)]));
    }

    /// <summary>
    /// Makes a new model at each call, so the steps don't share one button.
    /// </summary>
    static ButtonModel NextButton() => new(UiKeyCommand.Continue, "continue");

    /// <summary>
    /// Null stands for no speaker, which differs from a sprite with an empty path.
    /// </summary>
    static TutorialDialogData.SpriteData? Speaker(string path, bool flipX) => path == "" ? null : new(path, flipX);
}
