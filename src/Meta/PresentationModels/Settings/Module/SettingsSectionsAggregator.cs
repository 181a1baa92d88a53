namespace Pexa.Meta.PresentationModels;

public sealed class SettingsSectionsAggregator(ISettingSectionPresentationModel[] sections)
{
    readonly Dictionary<SettingSection, ISettingSectionPresentationModel> _dict = sections.ToDictionary(section =>
        section.Type
    );

    /// <summary>None where no feature has bound one.</summary>
    public ISettingSectionPresentationModel? GetSettingPresentationModel(SettingSection section) =>
        _dict.GetValueOrDefault(section);
}
