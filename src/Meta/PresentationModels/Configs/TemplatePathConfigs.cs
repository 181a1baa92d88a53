/*
 * Finds the template path for a dialog, tooltip or scene module by its enum value. The lookups all
 * go through MenuTables.PathIn, and the overload or class chosen decides which table is searched.
 */
using Pexa.Meta.Models.Navigators;

namespace Pexa.Meta.PresentationModels;

public sealed class DialogTemplatePathConfig(MenuTables tables)
{
    public string GetDialogPathByType(DialogType type) => MenuTables.PathIn(tables.Dialogs, type);

    public string GetDialogPathByType(FullScreenDialogType type) => MenuTables.PathIn(tables.FullScreenPopups, type);

    public string GetDialogPathByType(TutorialDialogType type) => MenuTables.PathIn(tables.TutorialDialogs, type);
}

public sealed class TooltipTemplatePathConfig(MenuTables tables)
{
    public Tooltip GetTooltipByType(TooltipType type) => new(type, MenuTables.PathIn(tables.Tooltips, type));

    public sealed record Tooltip(TooltipType Type, string Template);
}

/// <summary>The templates of the modules of one scene.</summary>
public sealed class MetaModulesConfig(IReadOnlyDictionary<ModuleName, string> paths)
{
    /// <summary>
    /// A number that the enum doesn't declare throws ArgumentOutOfRangeException before the table
    /// is read, so PathIn only gets declared module names here.
    /// </summary>
    public string GetPathByType(ModuleName moduleName) =>
        Enum.IsDefined(moduleName)
            ? MenuTables.PathIn(paths, moduleName)
            : throw new ArgumentOutOfRangeException(nameof(moduleName), moduleName, null);
}
