using Kestro.Encryption;
using Kestro.KeyChain;
using Kestro.UniqueID;
using Pexa.Meta.Platform.Ab;
using Pexa.Meta.Platform.Common;
using Quorl;

namespace Pexa.Meta.Installers;

/// <summary>Binds what is stored on the device: the key chain, the preferences and their encryption keys.</summary>
[InstallIn(Contexts.Session, InstallStep.Storage)]
sealed class StorageInstaller : Installer
{
    /// <summary>The key chain is stored outside of the game's data, so that it is kept when that is deleted.</summary>
    const string KeyChainFileName = "keyChainStore.dat";

    public override void InstallBindings()
    {
        Container.Single<KeyChainBinding>(_ => new KeyChainStandalone(
            Path.Combine(DataFolder.Path, KeyChainFileName),
            new Encryptor(LocalKeys.Fixed("key-chain"))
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
