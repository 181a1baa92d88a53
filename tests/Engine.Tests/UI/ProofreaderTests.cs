/*
 * Checks which faults Proofreader reports for texts that do not fit their label and for buttons
 * that leave the window. Each case builds its own Screen and compares the whole list of faults, so
 * a surplus fault fails it just as a missing one does.
 */
using System.Numerics;
using Engine.UI;
using Engine.UI.Journeys;

namespace Engine.Tests;

public class ProofreaderTests
{
    [Theory]
    [InlineData("Fine", 0, 0, null)]
    [InlineData("Unbreakable", 0, 0, "is broken within a word")]
    [InlineData("Unbreakable", 12, 0, null)]
    [InlineData("a few more words than fit", 0, 0, "does not fit")]
    [InlineData("a few more words than fit", 0, 1, "is cut")]
    [InlineData("a name or a line of a log", 0, 1, null, false)]
    public void A_text_must_fit_its_box(string text, float minSize, int maxLines, string? fault, bool hasMarkup = true)
    {
        using var screen = new Screen();
        var label = screen.Add("Label", new Vector2(100, 60)).Object.Add<Label>();
        label.MinSize = minSize;
        label.MaxLines = maxLines;
        label.HasMarkup = hasMarkup;
        // Wrapping goes along with markup, so the case without markup is a single unwrapped line,
        // which may be cut at one line without a fault.
        label.Wraps = hasMarkup;
        label.Text = text;

        var faults = new Proofreader(screen.UI).FindFaults();

        Assert.Equal(fault == null ? [] : [$"Label: \"{text}\" {fault}"], faults);
    }

    [Theory]
    [InlineData(false, "List/Key leaves the window")]
    [InlineData(true, null)]
    public void Nothing_may_leave_the_window_but_the_rest_of_a_list(bool isInList, string? fault)
    {
        using var screen = new Screen();
        var list = screen.Add("List", new Vector2(1000, 500));
        if (isInList)
            list.Object.Add<Mask>();
        var key = screen.Add("Key", new Vector2(100, 60), list.Object);
        key.Object.Add<Button>();
        // The key is within the window at first, so the fault expected below can come from nothing
        // but the move.
        Assert.Empty(new Proofreader(screen.UI).FindFaults());

        key.AnchoredPosition = new Vector2(480, 0);

        Assert.Equal(fault == null ? [] : [fault], new Proofreader(screen.UI).FindFaults());
    }
}
