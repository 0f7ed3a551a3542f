// The push client inside the service worker: shows the messages that come while no page is in front.
import { initializeApp } from '@firebase/app';
import { getMessaging } from '@firebase/messaging/sw';

getMessaging(initializeApp(PAGE_BUILD.data.firebaseConfig));
