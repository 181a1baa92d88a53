/*
 * Checks when the lobby asks the player for a rating. Each test appends a rule to the lobby
 * script, runs a session on that content and reads the dialog queue, where anything but RateUsData
 * counts as no question.
 */
using Pexa.Meta.PresentationModels;

namespace Pexa.Meta.Tests;

public sealed class RateUsTests
{
    [Theory]
    [InlineData("afterMatches: 1, onlyAfterWin: false")]
    [InlineData("afterMatches: 0, onlyAfterWin: true")]
    public void Players_are_not_asked_before_they_have_played_or_won(string rule)
    {
        using var content = With(rule);
        using var session = new Session(content: content.Folder);

        Assert.Null(OpenLobby(session));
    }

    [Fact]
    public void Put_off_the_question_returns_after_a_day()
    {
        using var content = With("afterMatches: 0, onlyAfterWin: false");
        using var session = new Session(content: content.Folder);
        OpenLobby(session)!.AskLater();

        Assert.Null(After(hours: 23));
        // The skips add up, so this check stands 25 hours after the question was put off.
        Assert.NotNull(After(hours: 2));

        RateUsData? After(int hours)
        {
            session.Skip(TimeSpan.FromHours(hours));
            session.Start();
            return OpenLobby(session);
        }
    }

    static RateUsData? OpenLobby(Session session) =>
        session.OpenMenus().Get<IDialogDataQueue>().CurrentItem.Value as RateUsData;

    static EditedContent With(string rule)
    {
        var content = new EditedContent();
        // The new rule goes after the script's own text and spreads the existing Lobby.rateUs, so
        // fields it does not name keep their values.
        content.Edit(
            "scripts/data/lobby.js",
            rules => $"{rules}\nLobby.rateUs = {{ ...Lobby.rateUs, show: true, {rule} }};"
        );
        return content;
    }
}
