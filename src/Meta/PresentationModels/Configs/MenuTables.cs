using Engine.Content;
using Pexa.Meta.Models.Navigators;

namespace Pexa.Meta.PresentationModels;

/// <summary>The tables to which features add rows, gathered from their
/// files in <c>content/menus/features</c>.</summary>
public sealed class MenuTables
{
    const string Folder = "menus/features";

    public Dictionary<PoolableComponentType, Cell> Cells = [];
    public Dictionary<DialogType, string> Dialogs = [];
    public Dictionary<FullScreenDialogType, string> FullScreenPopups = [];
    public Dictionary<TutorialDialogType, string> TutorialDialogs = [];
    public Dictionary<ModuleName, string> Modules = [];

    /// <summary>Views of the modules that are opened during a match.</summary>
    public Dictionary<ModuleName, string> MatchModules = [];
    public Dictionary<TooltipType, string> Tooltips = [];
    public Dictionary<ToastNotificationType, string> Toasts = [];

    /// <summary>The templates of all views in the tables.</summary>
    public IEnumerable<string> Templates =>
        [
            .. Cells.Values.Select(cell => cell.Template),
            .. Dialogs.Values,
            .. FullScreenPopups.Values,
            .. TutorialDialogs.Values,
            .. Modules.Values,
            .. MatchModules.Values,
            .. Tooltips.Values,
            .. Toasts.Values,
        ];

    /// <summary>Reads and merges the tables of all features. Throws if two
    /// features have a row for the same key.</summary>
    public static MenuTables Load(ContentFolder content)
    {
        var all = new MenuTables();
        var json = new AuthoredJson();
        foreach (var file in content.Names(Folder, "*.json").Select(name => $"{Folder}/{name}"))
        {
            var feature = json.Read<MenuTables>(content, file);
            Merge(all.Cells, feature.Cells, file);
            Merge(all.Dialogs, feature.Dialogs, file);
            Merge(all.FullScreenPopups, feature.FullScreenPopups, file);
            Merge(all.TutorialDialogs, feature.TutorialDialogs, file);
            Merge(all.Modules, feature.Modules, file);
            Merge(all.MatchModules, feature.MatchModules, file);
            Merge(all.Tooltips, feature.Tooltips, file);
            Merge(all.Toasts, feature.Toasts, file);
        }
        return all;
    }

    internal static string PathIn<TKind>(IReadOnlyDictionary<TKind, string> table, TKind kind)
        where TKind : notnull =>
        table.GetValueOrDefault(kind)
        ?? throw new KeyNotFoundException(
            $"No file in content/{Folder} names a view for the {typeof(TKind).Name} {kind}."
        );

    static void Merge<TKind, TRow>(Dictionary<TKind, TRow> all, Dictionary<TKind, TRow> rows, string file)
        where TKind : notnull
    {
        foreach (var (kind, row) in rows)
            if (!all.TryAdd(kind, row))
                throw new ContentException($"{file}: another file beside it has a row for {kind} already.");
    }

    /// <param name="Size">Length of the cell along its list.</param>
    public sealed record Cell(string Template, float? Size = null);
}
