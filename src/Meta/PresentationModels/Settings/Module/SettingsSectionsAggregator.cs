namespace Pexa.Meta.PresentationModels;

public sealed class SettingsSectionsAggregator(ISettingSectionPresentationModel[] sections)
{
    readonly Dictionary<SettingSection, ISettingSectionPresentationModel> _dict = sections.ToDictionary(section =>
        section.Type
    );

    /// <summary>The model of a section; null if none is bound in the container.</summary>
    public ISettingSectionPresentationModel? GetSettingPresentationModel(SettingSection section) =>
        _dict.GetValueOrDefault(section);
}
