using Kestro.Encryption;
using Kestro.KeyChain;
using Kestro.UniqueID;
using Pexa.Meta.Platform.Ab;
using Pexa.Meta.Platform.Common;
using Quorl;

namespace Pexa.Meta.Installers;

/// <summary>What the device keeps: the key chain, the preferences and their keys.</summary>
[InstallIn(Contexts.Session, InstallStep.Storage)]
sealed class StorageInstaller : Installer
{
    /// <summary>Beside the game's data, so that it outlives a wipe.</summary>
    const string KeyChainFileName = "keyChainStore.dat";

    public override void InstallBindings()
    {
        Container.Single<KeyChainBinding>(_ => new KeyChainStandalone(
            Path.Combine(DataFolder.Path, KeyChainFileName),
            new Encryptor(LocalKeys.Get("key-chain"))
        ));
        Container.Single<KeyChainStorage>();
        Container.Single<GuidContainer>();
        Container.Single(c => new SystemID(() => c.Get<IGuidContainer>().Guid));
        Container.Single<PexaGuidKeyEncryptor>();
        Container.Single<LocalPrefsIoController>();
        Container.Single<PexaPlayerPrefsJSON>().As<PlayerPrefsBase, PexaPlayerPrefsJSON>();
        Container.Single<NonRemovableStorage>().As<INonRemovableStorage>();
        Container.Single<AbTagStorage>().AndSelf();
        Container.Given(new GameDataFilesFilter([NonRemovableStorage.FileName, "archive.bytes"], [".log", ".damaged"]));
        Container.Single<UserDataCleaner>();
    }
}
