using System.IO.Compression;
using System.Text;
using System.Text.RegularExpressions;

namespace Pexa.Tests;

public class SecretTests
{
    [Fact]
    public void Logins_and_receipts_stay_in_the_database_and_payment_pages_in_the_browser()
    {
        using var game = new Game();
        var script = game.Write(
            "secrets.txt",
            """
            start
            click "Accept" within 60
            click "No, thanks" within 60
            click "Sign in with e-mail" within 60
            wait "Account name"
            pause 0.4
            type Zebulon
            tap enter
            wait "What's your name?" within 60
            pause 0.3
            type Wobble
            click "Confirm"
            wait "Wobble" in TopHud within 60
            gone Preloader
            skip-tutorial
            click SideMenu/Shop
            click "Treasure" in Tabs
            pause 1
            click "$0.99"
            click "Pretend to pay"
            click "Claim"
            wait "150" in TopHud
            gone "Claim"
            stand-in StoreCurrency XTS

            start
            click SideMenu/Shop within 60
            click "Treasure" in Tabs
            pause 1
            click "$4.99"
            click "Pretend to pay"
            click "Claim"
            wait "700" in TopHud
            gone "Claim"

            start
            click CornerMenu/Open within 60
            click "Help"
            click "OK"
            uploaded nhs
            """
        );

        var (code, output) = game.Run("--headless", "--input", script);

        Assert.True(code == 0, output);
        var database = Encoding.Latin1.GetString(File.ReadAllBytes(game.PathOf("data/servers/meta.db")));
        var device = Regex.Match(database, @"[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}").Value;
        var receipts = Regex.Matches(database, "[0-9A-Fa-f]{32}").Select(match => match.Value).Distinct().ToArray();
        Assert.NotEmpty(device);
        Assert.Equal(2, receipts.Length);
        foreach (var (name, text) in Written(game.PathOf("data")))
            Assert.All(
                ["zebulon", device, .. receipts, "/pay/"],
                secret => Assert.False(text.Contains(secret, StringComparison.OrdinalIgnoreCase), $"{secret} in {name}")
            );
    }

    /// <summary>All files but the database and the keys, and what is in the archives among them.</summary>
    static IEnumerable<(string Name, string Text)> Written(string folder)
    {
        foreach (var file in Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories))
        {
            var name = Path.GetRelativePath(folder, file);
            if (name.StartsWith("keys", StringComparison.Ordinal) || name.Contains("meta.db"))
                continue;
            yield return (name, File.ReadAllText(file));
            if (Path.GetExtension(file) != ".zip")
                continue;
            using var archive = ZipFile.OpenRead(file);
            foreach (var entry in archive.Entries)
                yield return ($"{name}/{entry.FullName}", new StreamReader(entry.Open()).ReadToEnd());
        }
    }
}
