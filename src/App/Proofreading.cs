using Engine.Hosting;
using Engine.Rendering;
using Engine.UI;
using Engine.UI.Journeys;
using Pexa.Meta.Platform.Localization;

namespace Pexa.App;

/// <summary>Reads the screen in every language whenever a journey takes a picture, and prints what is wrong with its
/// texts.</summary>
sealed class Proofreading(RenderScene picture)
{
    /// <summary>Frames until a layout is final. Layouts that depend on each other need one each.</summary>
    const int FramesToSettle = 3;

    readonly HashSet<string> _reported = [];

    /// <summary>Provider of the languages. The stage sets it if it has any.</summary>
    public Func<ILocalizationConfigProvider>? Languages { get; set; }

    public bool HasFoundFaults => _reported.Count > 0;

    /// <param name="save">Saves a picture. The code of the language stands before the ending of its name.</param>
    public IEnumerable<JourneyStep> Read(string shot, Action<string> save)
    {
        if (Languages?.Invoke().Localization is not { } config || UserInterface.TryOf(picture) is not { } ui)
            yield break;
        var chosen = config.CurrentLanguage.Value;
        foreach (var (language, settings) in config.Settings.OrderBy(entry => entry.Key == chosen))
        {
            config.CurrentLanguage.Value = language;
            for (var i = 0; i < FramesToSettle; i++)
                yield return JourneyStep.Busy;
            var name = Path.ChangeExtension(shot, $"{settings.code}.png");
            var keys = new ScreenReader(ui).WithText("*err_*").Select(item => $"\"{item.Text}\" is a key, not a text");
            foreach (var fault in new Proofreader(ui).FindFaults().Concat(keys).Where(_reported.Add))
                Console.WriteLine($"{name}: {fault}");
            save(name);
            yield return JourneyStep.Busy;
        }
    }
}
